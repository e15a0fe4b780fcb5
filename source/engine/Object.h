#pragma once
#include "engine/Common.h"

namespace engine {

template<class T> class Held;
template<class T> class Ref;

struct Gone : std::runtime_error {
    Gone() : std::runtime_error("the object does not exist") {}
};

// The base of everything that others hold or refer to. Its maker holds it (Held), everything else refers to it (Ref). An
// object's life can end before its memory is freed: its holders can still read its plain fields then. Objects belong to the
// main thread; workers get and return values.
class Object {
public:
    Object() { ++count; }
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object();

    bool IsAlive() const { return *life; }
    static int Count() { return count; } // of all objects in memory

protected:
    void EndLife() { *life = false; }

private:
    template<class T> friend class Held;
    template<class T> friend class Ref;
    template<class... Args> friend class Event;
    friend class World;
    template<class T, class... Args> friend Held<T> New(Args&&...);

    inline static int count = 0;
    int holders = 1; // the maker counts: so its constructor may hold it, and it can be a member or a static
    std::shared_ptr<bool> life = std::make_shared<bool>(true);
};

template<class T> Object* ObjectOf(T* object)
{
    if constexpr(std::derived_from<T, Object>) return const_cast<std::remove_const_t<T>*>(object);
    else return dynamic_cast<Object*>(object); // an interface
}

// Holds the memory.
template<class T> class Held {
public:
    Held() = default;
    Held(std::nullptr_t) {}
    Held(T* object) : object(object), base(object ? ObjectOf(object) : nullptr) { if(base) ++base->holders; }
    Held(const Held& other) : object(other.object), base(other.base) { if(base) ++base->holders; }
    Held(Held&& other) noexcept : object(std::exchange(other.object, nullptr)), base(std::exchange(other.base, nullptr)) {}
    template<class U> requires std::convertible_to<U*, T*> Held(const Held<U>& other) : Held(other.Get()) {}
    template<class U> requires std::convertible_to<U*, T*> Held(const Ref<U>& other) : Held(other.Get()) {}
    Held& operator=(Held other) noexcept { std::swap(object, other.object); std::swap(base, other.base); return *this; }
    ~Held()
    {
        if(!base || --base->holders) return;
        base->holders = 1;
        base->EndLife();
        delete base;
    }

    explicit operator bool() const { return base && *base->life; }
    T* operator->() const { return object ? object : throw Gone(); }
    T& operator*() const { return *operator->(); }
    T* Get() const { return object; } // also after the life
    bool operator==(const Held& other) const { return object == other.object; }

private:
    T* object = nullptr;
    Object* base = nullptr; // so that a forward declaration of T is enough
};

// Makes an object that its maker holds.
template<class T, class... Args> Held<T> New(Args&&... args)
{
    Held<T> made = new T(std::forward<Args>(args)...);
    --ObjectOf(made.Get())->holders;
    return made;
}

// Refers to an object without holding it. Once the object's life has ended it reads as empty, and following it throws Gone.
template<class T> class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : object(object) { if(object) life = ObjectOf(object)->life; }
    template<class U> requires std::convertible_to<U*, T*> Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get())) {}
    template<class U> requires std::convertible_to<U*, T*> Ref(const Held<U>& other) : Ref(static_cast<T*>(other.Get())) {}
    template<class U> Ref(Held<U>&&) = delete; // nobody would hold it

    explicit operator bool() const { return life && *life; }
    T* operator->() const { return *this ? object : throw Gone(); }
    T& operator*() const { return *operator->(); }
    T* Get() const { return *this ? object : nullptr; }
    bool operator==(const Ref& other) const { return Get() == other.Get(); }
    bool operator==(const T* other) const { return Get() == other; }
    bool operator==(std::nullptr_t) const { return !*this; }

private:
    T* object = nullptr;
    std::shared_ptr<bool> life;
};

// The same object as another class or interface; empty when it isn't one.
template<class T, class U> Ref<T> As(const Ref<U>& other) { return dynamic_cast<T*>(other.Get()); }
template<class T, class U> Held<T> As(const Held<U>& other) { return dynamic_cast<T*>(other.Get()); }

}
