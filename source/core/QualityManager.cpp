/*
 * Registers QualityManager; its behaviour is written inline in the header.
 */
#include "core/QualityManager.h"
#include "engine/Class.h"

namespace bingo {

REGISTER(QualityManager);

}
