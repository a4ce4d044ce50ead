/*
 * Passes requests on to the assets of the current session, asking for them anew on each call, so
 * one object serves across changes of session. Load reduces a failure to its message, and
 * GetChecksum is empty without assets.
 */
#include "services/backend/OrvelAssets.h"
#include "services/Orvel.h"

namespace zarn {

OrvelAssets::OrvelAssets(const Orvel& orvel)
    : m_orvel(orvel)
{
}

void OrvelAssets::Load(
    std::vector<std::string> names, std::function<void(const Files&)> onSuccess, std::function<void(const std::string& message)> onError)
{
    if (Nimb::Assets* assets = m_orvel.GetAssets())
        return assets->Load(std::move(names), std::move(onSuccess), [onError](const Nimb::Assets::Failure& failure) { onError(failure.message); });
    onError("nobody has logged in yet");
}

std::string OrvelAssets::GetChecksum(const std::string& name) const { return m_orvel.GetAssets() ? m_orvel.GetAssets()->GetChecksum(name) : ""; }

}
