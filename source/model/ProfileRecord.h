#pragma once
#include "engine/Event.h"

namespace bingo {

using namespace engine;

// A part of the profile that is stored as a whole. `Fields` are the stored values under their stored names. Anybody may read
// them; code that changes them directly calls OnChanged. The player saves the record whenever it has changed. A copy takes
// the values, but not the listeners.
template<class Fields> class ProfileRecord : public Object, public Fields {
public:
    ProfileRecord() = default;
    ProfileRecord(const ProfileRecord& other) : Object(), Fields(other) {}
    ProfileRecord& operator=(const ProfileRecord& other) { SetValues(other); return *this; }

    Event<> Changed;
    void OnChanged() // a listener that fails doesn't stop the others
    {
        Changed.RaiseGuarded([](const auto& failure) { LogError("a listener of the profile failed: {}", Describe(failure)); });
    }

    const Fields& Stored() const { return *this; }
    void SetValues(const Fields& other)
    {
        static_cast<Fields&>(*this) = other;
        OnChanged();
    }

    // Sets one field, and announces it when that changes anything: statistic.Set(&PlayerStatistic::Bingo, 3).
    template<class Owner, class T> requires std::derived_from<Fields, Owner>
    void Set(T Owner::* field, const std::type_identity_t<T>& value)
    {
        if(this->*field == value) return;
        this->*field = value;
        OnChanged();
    }
};

}
