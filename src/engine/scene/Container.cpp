/*
 * Keeps services in the order they were added, runs their hooks over that list and finds objects
 * by type. Connect, Initialize and Tick each go only as far as the step before them has come,
 * which two counters record, so they have to be called in that order. Dispose walks the list
 * backwards.
 */
#include "engine/scene/Container.h"
#include "engine/core/Signal.h"
#include "engine/core/TypeName.h"
#include "engine/scene/Service.h"
#include <stdexcept>

namespace engine {

Container::~Container()
{
    Dispose();
    // Popping one by one lets go of the last added first; the container's own clearing promises no
    // order.
    while (!m_services.empty())
        m_services.pop_back();
}

void Container::Dispose()
{
    for (std::size_t i = m_services.size(); i-- > 0;) {
        const Entry& service = m_services[i];
        try {
            // With three services and m_initialized at 2, the third is skipped and the hooks of
            // the second and first run.
            if (service.dispose && i < m_initialized)
                service.dispose(service.object.get());
        } catch (...) {
            LogException(GetTypeName(*service.type) + "::Dispose");
        }
        if (service.listener)
            service.listener->Dispose();
    }
    m_initialized = 0;
}

void Container::Connect()
{
    // The size is read anew each round, so a service added by an Inject is connected in this same
    // call.
    for (; m_connected < m_services.size(); m_connected++)
        if (const Entry& service = m_services[m_connected]; service.inject)
            service.inject(service.object.get(), *this);
}

void Container::Initialize()
{
    for (; m_initialized < m_connected; m_initialized++)
        if (const Entry& service = m_services[m_initialized]; service.initialize)
            service.initialize(service.object.get());
}

void Container::Tick()
{
    for (std::size_t i = 0; i < m_initialized; i++) {
        const Entry& service = m_services[i];
        try {
            if (service.tick)
                service.tick(service.object.get());
        } catch (...) {
            LogException(GetTypeName(*service.type) + "::Tick");
        }
    }
}

void Container::Offer(const std::type_info& type, void* object)
{
    if (!m_offered.emplace(type, object).second)
        throw std::logic_error("The container has a " + GetTypeName(type) + " already");
}

void* Container::GetOffered(const std::type_info& type) const
{
    if (void* object = FindOffered(type))
        return object;
    throw std::logic_error("The container has no " + GetTypeName(type));
}

void* Container::FindOffered(const std::type_info& type) const
{
    // The nearest container wins, so a scene can offer its own object in place of the
    // application's.
    for (const Container* container = this; container; container = container->m_parent)
        if (const auto found = container->m_offered.find(type); found != container->m_offered.end())
            return found->second;
    return nullptr;
}

}
