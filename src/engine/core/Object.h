#pragma once
#include <concepts>
#include <cstddef>
#include <cstdint>

namespace engine {

// Marks one life of one object. A slot is used again after a death, with a new generation.
class Life {
public:
    static Life Begin();
    bool IsOver() const { return m_generation == 0 || s_generations[m_slot] != m_generation; }
    void End();

private:
    static std::uint32_t* s_generations;

    std::uint32_t m_slot = 0;
    std::uint32_t m_generation = 0;
};

// Everything that can own routines, tweens and listeners, or be remembered by a Ref.
class Object {
public:
    Object() = default;
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object() { m_life.End(); }

    Life GetLife() const { return m_life; }

protected:
    // From here on every Ref to this object reads as none, though its memory may live on for a moment.
    void EndLife() { m_life.End(); }
    // For what is used again as something else: every Ref so far reads as none.
    void BeginNewLife()
    {
        m_life.End();
        m_life = Life::Begin();
    }

private:
    Life m_life = Life::Begin();
};

// Remembers an object without owning it, and reads as none once the object is gone.
// Trivially copyable and destructible, so that a lambda which captures one costs nothing.
template <class T> class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) { }
    template <class U>
    requires std::convertible_to<U*, T*> Ref(U* object)
        : m_object(object)
        , m_life(object ? object->GetLife() : Life())
    {
    }
    template <class U>
    requires(!std::same_as<U, T> && std::convertible_to<U*, T*>) Ref(const Ref<U>& other)
        : Ref(other.Get())
    {
    }

    T* Get() const { return m_life.IsOver() ? nullptr : m_object; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }
    bool operator==(const Ref& other) const { return Get() == other.Get(); }

private:
    T* m_object = nullptr;
    Life m_life;
};

// A Ref that a template may leave out. Everywhere else it is the same as a Ref.
template <class T> class OptionalRef : public Ref<T> {
public:
    using Ref<T>::Ref;
};

}
