/*
 * Cuts one area into a binary tree of patches that lie in a single vector and refer to each other
 * by index. Take picks a free leaf and cuts it until a part has the wanted size; GiveBack walks
 * down from the root to that part, frees it and joins free pairs on the way up. Grow can set a new
 * root above the old one. Joined parts leave their indices in m_unused for Add, which may also
 * move the whole vector, so no reference to a patch may be used after it.
 */
#include "engine/draw/Patchwork.h"
#include <algorithm>
#include <limits>

namespace engine {

Patchwork::Patchwork(Place corner, int width, int height)
    : m_patches{{corner.x, corner.y, width, height}}
{
}

void Patchwork::Grow(int height)
{
    // A copy, because Add may move the patches.
    const Patch old = m_patches[m_root];
    if (old.IsFree()) {
        m_patches[m_root].height += height;
        return;
    }
    // The old root becomes the upper part of a new one: 100 by 100 grown by 50 gives a strip at y
    // + 100 and a whole that is 150 high. Places already taken keep their coordinates.
    const std::size_t rest = Add({old.x, old.y + old.height, old.width, height});
    const std::size_t whole = Add({old.x, old.y, old.width, old.height + height, NONE, m_root, rest});
    m_patches[m_root].parent = m_patches[rest].parent = whole;
    m_root = whole;
}

std::size_t Patchwork::Add(const Patch& patch)
{
    if (m_unused.empty()) {
        m_patches.push_back(patch);
        return m_patches.size() - 1;
    }
    const std::size_t index = m_unused.back();
    m_unused.pop_back();
    m_patches[index] = patch;
    return index;
}

std::optional<Patchwork::Place> Patchwork::Take(int width, int height)
{
    // Where it fits most closely in one direction, little is left that nothing fits into.
    std::size_t best = NONE;
    int least = std::numeric_limits<int>::max();
    for (std::size_t i = 0; i < m_patches.size(); i++) {
        const Patch& patch = m_patches[i];
        // Negative when the patch is too small in either direction.
        const int left = std::min(patch.width - width, patch.height - height);
        if (patch.IsFree() && left >= 0 && left < least) {
            best = i;
            least = left;
        }
    }
    if (best == NONE)
        return std::nullopt;
    // The first cut goes where it leaves the larger piece whole.
    const Patch& patch = m_patches[best];
    // With 30 by 40 wanted from 100 by 60, 70 are left across and 20 down, so the upright cut
    // comes first: 70 by 60 stays whole beside it and 30 by 20 below.
    if (patch.width - width > patch.height - height)
        best = Divide(Divide(best, Cut::Upright, width), Cut::Level, height);
    else
        best = Divide(Divide(best, Cut::Level, height), Cut::Upright, width);
    m_patches[best].isTaken = true;
    return Place{m_patches[best].x, m_patches[best].y};
}

std::size_t Patchwork::Divide(std::size_t index, Cut cut, int size)
{
    const Patch whole = m_patches[index];
    Patch first{whole.x, whole.y, whole.width, whole.height, index};
    Patch rest = first;
    if (cut == Cut::Upright) {
        first.width = size;
        rest.x += size;
        rest.width -= size;
    } else {
        first.height = size;
        rest.y += size;
        rest.height -= size;
    }
    // An exact fit needs no cut, and no patch without area gets into the tree.
    if (rest.width == 0 || rest.height == 0)
        return index;
    const std::size_t firstIndex = Add(first);
    const std::size_t restIndex = Add(rest);
    m_patches[index].first = firstIndex;
    m_patches[index].rest = restIndex;
    return firstIndex;
}

void Patchwork::GiveBack(Place place)
{
    std::size_t index = m_root;
    while (m_patches[index].first != NONE) {
        const Patch& rest = m_patches[m_patches[index].rest];
        // The two parts share one coordinate, so one of the comparisons is true for either cut and
        // the other decides.
        index = place.x >= rest.x && place.y >= rest.y ? m_patches[index].rest : m_patches[index].first;
    }
    m_patches[index].isTaken = false;
    // Joining ends at the first pair of which one part is taken or still cut, since nothing above
    // it can be free either.
    for (index = m_patches[index].parent; index != NONE; index = m_patches[index].parent) {
        Patch& whole = m_patches[index];
        if (!m_patches[whole.first].IsFree() || !m_patches[whole.rest].IsFree())
            return;
        for (const std::size_t part : {whole.first, whole.rest}) {
            // Nothing fits into it until it is used again.
            m_patches[part] = {};
            m_unused.push_back(part);
        }
        whole.first = whole.rest = NONE;
    }
}

}
