#pragma once
#include "engine/Component.h"

namespace bingo {

using namespace engine;

// A manager: a component that exists once for the whole run, survives the scenes, and is reached through its
// class's Instance(). The first one stays; a later one destroys itself when it is created.
class BaseSingleton : public Component {
public:
    bool IsUnique() const; // there is no other instance; templates are asked this, too

protected:
    void OnCreated() override;
    virtual Ref<BaseSingleton> GetInstance() const = 0;
    virtual void StoreInstance() = 0;
    virtual void UniqueAwake() {} // only for the one that stays


};

template<class T> class Singleton : public BaseSingleton {
public:
    static Ref<T> Instance() { return instance; }

protected:
    Ref<BaseSingleton> GetInstance() const override { return instance; }
    void StoreInstance() override { instance = dynamic_cast<T*>(this); }
    void OnDestroyed() override { if(instance == static_cast<T*>(this)) instance = {}; }

private:
    inline static Ref<T> instance;

};

}
