/*
 * Lets the first instance of a class stay and run UniqueAwake; a later one destroys itself.
 */
#include "core/Singleton.h"

namespace bingo {

bool BaseSingleton::IsUnique() const
{
    auto stored = GetInstance();
    return !stored || stored == this;
}

void BaseSingleton::OnCreated()
{
    if(!IsUnique()) return Destroy();
    StoreInstance();
    Owner().KeepAcrossScenes();
    UniqueAwake();
}

}
