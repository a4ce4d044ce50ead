/*
 * Keeps a list of the screens that need the overlay and gives taps to the last of them. Adding an
 * owner fades the overlay in, and removing the last one fades it out. The list holds plain
 * pointers, so an owner must be removed before it is destroyed.
 */
#include "ui/popups/Overlay.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/ElementGroup.h"

using namespace engine;

namespace zarn {

static const ComponentType<Overlay> TYPE;

void Overlay::AddOwner(IOverlayOwner& owner)
{
    // An owner added again moves to the end instead of standing there twice.
    std::erase(m_owners, &owner);
    m_owners.push_back(&owner);
    FadeIn();
}

void Overlay::RemoveOwner(const IOverlayOwner& owner)
{
    if (std::erase(m_owners, &owner) > 0 && m_owners.empty())
        FadeOut();
}

std::string Overlay::GetDescription() const
{
    IOverlayOwner* owner = GetOwner();
    return TouchTarget::GetDescription() + (owner ? " of '" + owner->GetForeground().GetName() + "'" : "");
}

bool Overlay::OnPointerClick(const PointerEvent&)
{
    if (IOverlayOwner* owner = GetOwner())
        owner->OnOverlayTapped();
    return true;
}

void Overlay::FadeIn()
{
    ElementGroup& group = *GetObject().Get<ElementGroup>();
    // Cancelled first, so that an earlier fade-out does not switch off the overlay now needed.
    m_fading.Cancel();
    // Only a hidden overlay starts from 0; one caught while fading out keeps its alpha.
    if (!GetObject().IsActiveSelf())
        group.SetAlpha(0);
    group.SetTouches(GroupTouches::Normal);
    GetObject().SetActive(true);
    m_fading = FadeTo(group, 1, {.seconds = m_fadeSeconds, .realTime = true});
}

void Overlay::FadeOut()
{
    ElementGroup& group = *GetObject().Get<ElementGroup>();
    m_fading.Cancel();
    group.SetTouches(GroupTouches::Ignored);
    m_fading = FadeTo(group, 0, {.seconds = m_fadeSeconds, .realTime = true, .onDone = [this] { GetObject().SetActive(false); }});
}

}
