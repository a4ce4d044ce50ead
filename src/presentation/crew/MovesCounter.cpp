/*
 * Writes a number into a text and plays a clip while that number is 5 or less. With automatic
 * updates on, each frame reads the variable and adds the offset; SetCount then works only when the
 * result differs from the number before.
 */
#include "presentation/crew/MovesCounter.h"
#include "audio/IAudioWrapper.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace zarn {

static const ComponentType<MovesCounter> TYPE;

namespace {

constexpr int LOW_ON_MOVES_THRESHOLD = 5;
const ClipName LOW("LOW");

}

void MovesCounter::Inject(Container& container)
{
    container.Get(m_audio);
    m_value = &container.Get<Variables>().GetInt(m_variable);
}

void MovesCounter::OnCreated()
{
    m_origColor = m_text->GetColor();
    m_origScale = m_text->GetObject().GetScale();
}

void MovesCounter::OnUpdate()
{
    if (m_autoUpdate)
        UpdateValue();
}

void MovesCounter::SetCount(int count)
{
    if (count == m_prevValue)
        return;
    const int previous = std::exchange(m_prevValue, count);
    // Going from 6 to 5 sounds once and starts the clip; from 5 to 4 the clip just goes on.
    const bool isLow = count <= LOW_ON_MOVES_THRESHOLD;
    // A level that is not loaded yet has no moves at all.
    if (isLow && previous > LOW_ON_MOVES_THRESHOLD)
        m_audio->PostEvent("sfx/gameplay/low_moves");
    if (isLow && !m_animation->IsPlaying()) {
        m_animation->Play(LOW);
    } else if (!isLow && m_animation->IsPlaying()) {
        m_animation->Stop();
        // Color and scale return to what OnCreated read from the text, whatever the clip has left
        // there.
        m_text->SetColor(m_origColor);
        m_text->GetObject().SetScale(m_origScale);
    }
    m_text->SetText(std::to_string(count));
}

void MovesCounter::HideCount() { m_text->GetObject().SetActive(false); }

}
