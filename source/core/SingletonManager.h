#pragma once
#include "core/Singleton.h"
#include "engine/Template.h"

namespace bingo {

// Stands in the first scene and makes the managers, in their order. Coming back to that scene makes none twice.
class SingletonManager : public Component {
public:
    static void InitializeSingleton(const Template<BaseSingleton>& mould);

protected:
    void OnCreated() override;

private:
    std::vector<Template<BaseSingleton>> singletons;

    BOOST_DESCRIBE_CLASS(SingletonManager, (Component), (), (), (singletons))
};

}
