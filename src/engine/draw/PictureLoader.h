#pragma once
#include "engine/core/Workshop.h"
#include "engine/draw/PictureCache.h"
#include "engine/draw/PictureFile.h"

namespace engine {

// One picture on its way from the disk to the screen.
struct PictureJob {
    ImageName name{};
    PictureFile file;
    float sharpness = 1;
    Urgency urgency = Urgency::Missing;
    // It only has to be on the disk when somebody wants it.
    bool isOnlyKept = false;
    // Empty when the file cannot be drawn.
    Bitmap bitmap{};
};

// Draws pictures on threads, or reads them where they were kept.
class PictureLoader : public Workshop<PictureJob> {
public:
    // The finish gives a drawn picture the form that the screen needs.
    PictureLoader(const std::string& cacheFolder, std::function<void(PictureJob&)> finish);
};

}
