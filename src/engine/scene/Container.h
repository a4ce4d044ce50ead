#pragma once
#include <concepts>
#include <deque>
#include <memory>
#include <type_traits>
#include <typeindex>
#include <typeinfo>
#include <unordered_map>
#include <utility>

namespace engine {

class Service;

// Holds the services of the application or of one scene, and hands them to each other. A scene's container stands on the application's
// and finds there what it does not have itself.
//
// Any class can be a service. It declares those of these hooks that it needs, and they run in this order, each for all services in the
// order in which they were added:
//
//     the constructor            knows no other service, because they refer to each other in circles
//     void Inject(Container&)    takes references to the others, which are not ready yet
//     void Initialize()          all are connected
//     void Tick()                once per frame
//     void Dispose()             last added first; everything still stands. Who derives from Service hears no signal from here on
//     the destructor             last added first
class Container {
public:
    explicit Container(const Container* parent = nullptr)
        : m_parent(parent)
    {
    }
    Container(const Container&) = delete;
    Container& operator=(const Container&) = delete;
    ~Container();

    // Makes a service. It can be asked for by its own type.
    template <class T, class... Arguments> T& Add(Arguments&&... arguments);
    // Lets something be asked for by this type: a service by its interface, or a component that its scene object owns.
    template <class T> void Offer(T& object) { Offer(typeid(T), &object); }

    // What was added since the last call.
    void Connect();
    void Initialize();
    // Here and in the last hook, a service that throws is logged, and the others go on.
    void Tick();
    // Happens by itself at the latest when the container goes.
    void Dispose();

    // Throws when nobody offers such an object.
    template <class T> T& Get() const { return *static_cast<T*>(GetOffered(typeid(T))); }
    // Fills the pointers of somebody who needs several: container.Get(m_audio, m_templates).
    template <class... T> void Get(T*&... pointers) const { ((pointers = &Get<std::remove_const_t<T>>()), ...); }
    template <class T> T* Find() const { return static_cast<T*>(FindOffered(typeid(T))); }

private:
    struct Entry {
        std::shared_ptr<void> object;
        const std::type_info* type = nullptr;
        void (*inject)(void*, Container&) = nullptr;
        void (*initialize)(void*) = nullptr;
        void (*tick)(void*) = nullptr;
        void (*dispose)(void*) = nullptr;
        // None for one that hears no signals.
        Service* listener = nullptr;
    };

    void Offer(const std::type_info& type, void* object);
    void* GetOffered(const std::type_info& type) const;
    void* FindOffered(const std::type_info& type) const;

    const Container* m_parent;
    // Services may add others in their hooks, so none of them moves.
    std::deque<Entry> m_services;
    std::size_t m_connected = 0;
    std::size_t m_initialized = 0;
    std::unordered_map<std::type_index, void*> m_offered;
};

template <class T, class... Arguments> T& Container::Add(Arguments&&... arguments)
{
    const auto object = std::make_shared<T>(std::forward<Arguments>(arguments)...);
    Entry service{.object = object, .type = &typeid(T)};
    if constexpr (requires(Container & container) { object->Inject(container); })
        service.inject = [](void* self, Container& container) { static_cast<T*>(self)->Inject(container); };
    if constexpr (requires { object->Initialize(); })
        service.initialize = [](void* self) { static_cast<T*>(self)->Initialize(); };
    if constexpr (requires { object->Tick(); })
        service.tick = [](void* self) { static_cast<T*>(self)->Tick(); };
    if constexpr (requires { object->Dispose(); })
        service.dispose = [](void* self) { static_cast<T*>(self)->Dispose(); };
    if constexpr (std::derived_from<T, Service>)
        service.listener = object.get();
    Offer(*object);
    m_services.push_back(std::move(service));
    return *object;
}

}
