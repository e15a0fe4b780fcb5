#include "backend/SignInWithAppleManager.h"
#include "engine/Class.h"

namespace bingo {

REGISTER(SignInWithAppleManager);

}
