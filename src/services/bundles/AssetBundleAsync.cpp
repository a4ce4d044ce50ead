/*
 * Settles the shared state, either at once as failed or when the loader calls back with a bundle
 * or null.
 */
#include "services/bundles/AssetBundleAsync.h"

namespace zarn {

AssetBundleAsync::AssetBundleAsync()
{
    m_state->isDone = true;
    m_state->hasFailed = true;
}

AssetBundleAsync::AssetBundleAsync(const std::string& bundleName, const Loader& load)
{
    // The call owns a share of the state, so it may come after this object is gone.
    load(bundleName, [state = m_state](AssetBundle* bundle) {
        state->bundle = bundle;
        state->hasFailed = !bundle;
        state->isDone = true;
    });
}

}
