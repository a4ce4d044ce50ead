#include "audio/ButtonAudio.h"
#include "audio/IAudioWrapper.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Button.h"

using namespace engine;

namespace zarn {

static const ComponentType<ButtonAudio> TYPE;

namespace {

constexpr std::array<const char*, 4> EVENTS{"sfx/ui/ui_select", "sfx/ui/ui_back", "sfx/ui/ui_claimreward", "sfx/ui/ui_buywithgems"};

}

void ButtonAudio::Inject(Container& container) { container.Get(m_audio); }

void ButtonAudio::OnStarted()
{
    Listen(GetObject().Get<Button>("").GetClicked(), [this] { m_audio->PostEvent(EVENTS[static_cast<std::size_t>(m_buttonSound)]); });
}

}
