#include "engine/Object.h"
#include <cassert>

namespace engine {

Object::~Object()
{
    *life = false;
    --count;
    assert(holders == 1);
}

}
