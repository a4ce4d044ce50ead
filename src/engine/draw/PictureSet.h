#pragma once
#include "engine/core/Name.h"
#include <vector>

namespace engine {

class Picture;
class Pictures;

// Asks for the pictures of a screen before it opens, and keeps them at hand as long as it lives.
class PictureSet {
public:
    // The scale in which they will be seen saves drawing them twice.
    PictureSet(Pictures& pictures, const std::vector<ImageName>& names, float scale = 1);
    PictureSet(const PictureSet&) = delete;
    PictureSet& operator=(const PictureSet&) = delete;
    ~PictureSet();

    bool IsReady() const { return GetProgress() >= 1; }
    // From 0 to 1, for a loading bar.
    float GetProgress() const;

private:
    Pictures& m_owner;
    std::vector<const Picture*> m_pictures;
};

}
