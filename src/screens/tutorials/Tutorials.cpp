/*
 * Moves a single pointing hand over the interface and runs the lesson on upgrading a character.
 * The routine alternates between Say, which opens a message, and PointBelow, which puts the hand
 * on a named object, and waits for each message to close before it hides the hand. The hand is
 * created at first use and destroyed when hidden.
 */
#include "screens/tutorials/Tutorials.h"
#include "engine/draw/View.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Element.h"
#include "screens/team/PopupCharacterCollection.h"
#include "screens/team/PopupCharacterDetail.h"
#include "screens/tutorials/PopupTutorial.h"
#include "services/ILocalization.h"
#include "ui/bars/MapMenuBar.h"
#include "ui/popups/PopupManager.h"
#include <cmath>
#include <numbers>

using namespace engine;

namespace zarn {

static const ComponentType<Tutorials> TYPE;

void Tutorials::Inject(Container& container) { container.Get(m_templates, m_view, m_popupManager, m_localization, m_mailbox); }

void Tutorials::PointAtUIObject(const SceneObject& object, bool rotate)
{
    if (!m_uiPointerInstance)
        m_uiPointerInstance = &m_templates->Create(m_uiPointerTemplate, m_popupManager->GetPopupRoot());
    const Element* element = object.Get<Element>();
    const Vec2 place = element ? element->GetWorldCenter() : object.GetWorldPosition();
    const Vec2 center = m_view->WorldToView(place);
    // Siblings added since the last call would otherwise be drawn over the hand.
    m_uiPointerInstance->SetAsLastSibling();
    m_uiPointerInstance->SetWorldPosition(place);
    if (rotate) {
        // The angle runs from the object to the middle of the view. An object at (0.5, 0.1) gives
        // (0, 0.4) and so 90 degrees. Both branches set scale and rotation, because the same hand
        // may have been used the other way before.
        const Vec2 inwards = Vec2{0.5F, 0.5F} - center;
        m_uiPointerInstance->SetScale({1, 1});
        m_uiPointerInstance->SetRotation(std::atan2(inwards.y, inwards.x) * 180 / std::numbers::pi_v<float>);
    } else {
        // The template's hand comes from the right.
        m_uiPointerInstance->SetRotation(0);
        // At x = 0.8 the hand is mirrored; at exactly 0.5 it is not.
        m_uiPointerInstance->SetScale({center.x > 0.5F ? -1.0F : 1.0F, 1});
    }
}

void Tutorials::HideUIPointer()
{
    if (m_uiPointerInstance)
        std::exchange(m_uiPointerInstance, {})->Destroy();
}

Routine Tutorials::CoCharacterUpgradeTutorial(std::shared_ptr<const Mailbox::Message> tutorialMessage)
{
    // By its tab, so that another tab closes it.
    m_popupManager->GetMapMenuBar().OpenCharactersMenu();
    // Looked up anew at each use, because the player may close the collection during any of the
    // waits.
    const auto findCollection = [this] { return m_popupManager->GetOpenedPopup<PopupCharacterCollection>(); };
    co_await Until([&findCollection] { return findCollection() && findCollection()->IsOpened(); });
    const Ref<PopupTutorial> invitation = &Say("tutorial.charupgrade.msg1");
    co_await Seconds(0.5);
    PointBelow(findCollection(), "CharBox(Copy)");
    // A popup that no longer exists ends the wait just as a closed one does; otherwise the routine
    // would hang here.
    co_await Until([&invitation] { return !invitation || invitation->IsClosed(); });
    HideUIPointer();
    if (PopupCharacterCollection* collection = findCollection())
        collection->TutorialUpgradeCharacter();
    co_await Seconds(1);
    const Ref<PopupTutorial> explanation = &Say("tutorial.charupgrade.msg2");
    PointBelow(m_popupManager->GetOpenedPopup<PopupCharacterDetail>(), "UpgradeButton");
    co_await Until([&explanation] { return !explanation || explanation->IsClosed(); });
    HideUIPointer();
    // This comes last, so a routine that is stopped earlier leaves the message unread.
    m_mailbox->MarkMessageRead(*tutorialMessage);
}

PopupTutorial& Tutorials::Say(std::string_view messageKey)
{
    auto& popup = m_popupManager->GetPopup<PopupTutorial>();
    popup.Open(m_localization->GetString(messageKey));
    return popup;
}

void Tutorials::PointBelow(Popup* popup, std::string_view name)
{
    // A null popup and a missing object both leave the hand as it was.
    if (const SceneObject* object = popup ? popup->GetObject().FindBelow(name) : nullptr)
        PointAtUIObject(*object, false);
}

}
