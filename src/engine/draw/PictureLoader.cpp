/*
 * Runs picture jobs on worker threads: each job's file is read, its bitmap is taken from the cache
 * or drawn, and the finish function then adapts it.
 */
#include "engine/draw/PictureLoader.h"
#include "engine/core/Files.h"

namespace engine {

namespace {

// One core is left to the game itself.
unsigned CountThreads() { return std::clamp(std::thread::hardware_concurrency(), 2u, 7u) - 1; }

void Draw(PictureJob& job, const PictureCache& cache)
{
    const std::optional<std::string> content = ReadFile(job.file.GetPath());
    if (!content)
        throw std::runtime_error(job.file.GetPath() + ": this cannot be read");
    // The content had to be read even for this, as the cache recognizes a drawing by it. PNGs are
    // not cached.
    if (job.isOnlyKept && (!job.file.IsDrawing() || cache.Has(job.name, job.sharpness, *content)))
        return;
    if (!job.file.IsDrawing()) {
        job.bitmap = job.file.Draw(*content, job.sharpness);
    } else if (auto kept = cache.Read(job.name, job.sharpness, *content)) {
        job.bitmap = std::move(*kept);
    } else {
        job.bitmap = job.file.Draw(*content, job.sharpness);
        // Stored before the finish changes the bitmap, so the cache does not depend on the
        // screen's form.
        cache.Write(job.name, job.sharpness, *content, job.bitmap);
    }
}

}

PictureLoader::PictureLoader(const std::string& cacheFolder, std::function<void(PictureJob&)> finish)
    : Workshop(CountThreads(), [cache = PictureCache(cacheFolder), finish = std::move(finish)](PictureJob& job) {
        try {
            Draw(job, cache);
            if (!job.isOnlyKept)
                finish(job);
        } catch (const std::exception& error) {
            // Also discards a bitmap that the finish left half done; its emptiness tells the
            // receiver of the failure.
            job.bitmap = {};
            LogError(error.what());
        }
    })
{
}

}
