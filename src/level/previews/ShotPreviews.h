#pragma once
#include "engine/core/Log.h"
#include "engine/core/TypeName.h"
#include "level/previews/IInputPreviewHandler.h"
#include <memory>
#include <stdexcept>
#include <vector>

namespace zarn {

// All that shows the aiming player what the shot would do.
class ShotPreviews {
public:
    // There is one of each type. They show themselves in the order in which they came.
    template <class T> void AddPreviewHandler(std::unique_ptr<T> handler, bool activeImmediately);
    // None, with an error, when there is no such handler.
    template <class T> T* GetPreviewHandler() const;

    // While they are not, the hammer's is.
    void SetShotPreviewsActive(bool active);
    void UpdateShotPreview();
    void HideAllPreviewEffects();

private:
    std::vector<std::unique_ptr<IInputPreviewHandler>> m_handlers;
};

template <class T> void ShotPreviews::AddPreviewHandler(std::unique_ptr<T> handler, bool activeImmediately)
{
    for (const std::unique_ptr<IInputPreviewHandler>& other : m_handlers)
        if (dynamic_cast<T*>(other.get()))
            throw std::logic_error("There is such a preview handler already");
    handler->SetActive(activeImmediately);
    m_handlers.push_back(std::move(handler));
}

template <class T> T* ShotPreviews::GetPreviewHandler() const
{
    for (const std::unique_ptr<IInputPreviewHandler>& handler : m_handlers)
        if (T* found = dynamic_cast<T*>(handler.get()))
            return found;
    engine::LogError("Preview handler of type " + engine::GetTypeName(typeid(T)) + " not registered");
    return nullptr;
}

}
