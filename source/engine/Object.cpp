#include "engine/Object.h"
#include <cassert>

namespace engine {

Object::~Object()
{
    *life = false;
    assert(holders == 1);
}

}
