/*
 * Registers AIService with the engine; the class is complete in its header.
 */
#include "companion/AIService.h"
#include "engine/Class.h"

namespace bingo {

REGISTER(AIService);

}
