/*
 * Holds a group of pictures from construction to destruction and reports what share of them has
 * arrived.
 */
#include "engine/draw/PictureSet.h"
#include "engine/draw/Pictures.h"
#include <algorithm>

namespace engine {

PictureSet::PictureSet(Pictures& pictures, const std::vector<ImageName>& names, float scale)
    : m_owner(pictures)
{
    // First all of them: a missing file then leaves nothing held.
    for (const ImageName name : names)
        m_pictures.push_back(&pictures.Get(name));
    for (const Picture* picture : m_pictures)
        pictures.Hold(*picture, scale);
}

PictureSet::~PictureSet()
{
    // One release for each hold, even where a name was given twice.
    for (const Picture* picture : m_pictures)
        m_owner.LetGo(*picture);
}

float PictureSet::GetProgress() const
{
    // Avoids dividing by zero; an empty set is ready at once.
    if (m_pictures.empty())
        return 1;
    // Broken pictures count as arrived, so they do not stop the loading bar.
    const auto arrived = std::ranges::count_if(m_pictures, [this](const Picture* picture) { return m_owner.HasArrived(*picture); });
    return static_cast<float>(arrived) / static_cast<float>(m_pictures.size());
}

}
