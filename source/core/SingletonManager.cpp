/*
 * Instantiates each template in the list whose class has no stored instance yet, in list order.
 */
#include "core/SingletonManager.h"
#include "engine/Class.h"

namespace bingo {

REGISTER(SingletonManager);

void SingletonManager::OnCreated()
{
    for(auto& mould : singletons) InitializeSingleton(mould);
}

void SingletonManager::InitializeSingleton(const Template<BaseSingleton>& mould)
{
    if(mould->IsUnique()) Instantiate(mould);
}

}
