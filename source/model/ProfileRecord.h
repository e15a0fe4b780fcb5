#pragma once
#include "engine/Event.h"

namespace bingo {

using namespace engine;

// A part of the profile that is stored as a whole. `Fields` are what is stored, under the stored names: anybody may read
// them, and whoever edits them directly calls OnChanged. The player saves the record when it has changed. A copy takes
// the values and leaves the listeners.
template<class Fields> class ProfileRecord : public Object, public Fields {
public:
    ProfileRecord() = default;
    ProfileRecord(const ProfileRecord& other) : Object(), Fields(other) {}
    ProfileRecord& operator=(const ProfileRecord& other) { SetValues(other); return *this; }

    Event<> Changed;
    void OnChanged() // a view that breaks over it costs the player nothing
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
