/*
 * Checks how pictures are found, measured, drawn at the size needed, cached on disk and dropped
 * from memory. Each test works on a temporary art folder that the fixture fills, with a cache
 * folder beside it. A picture is got by name and then asked for with Locate, which may return null
 * until the drawing is done; WaitForMissing or repeated calls of Update bring it in. Several tests
 * write or change art files as they go.
 */
#include "TestScreen.h"
#include "engine/core/Log.h"
#include "engine/core/TemporaryFolder.h"
#include "engine/draw/PictureSet.h"
#include <SDL_image.h>
#include <filesystem>
#include <fstream>
#include <gmock/gmock.h>

namespace engine {

namespace fs = std::filesystem;

// A folder with a few drawings of its own.
class PicturesTest : public testing::Test {
protected:
    PicturesTest()
    {
        fs::create_directories(art / "ui");
        fs::create_directories(art / "scenery");
        Write("ui/slices.json", R"({"box": [1, 2, 3, 4]})");
        Write("scenery/slices.json", "{}");
        WriteBox("red");
    }

    void Write(const std::string& name, const std::string& text) { std::ofstream(art / name) << text; }
    void WriteBox(const std::string& color)
    {
        // The view starts at x = 10, as the rectangle does; a drawing that ignored this would
        // leave the left quarter empty.
        Write("ui/box.svg",
            R"(<svg xmlns="http://www.w3.org/2000/svg" width="40" height="20" viewBox="10 0 40 20"><rect x="10" width="40" height="20" fill=")"
                + color + "\"/></svg>");
    }

    PicturesOptions GetOptions(bool waits = true) const { return {art.string(), (folder / "cache").string(), waits}; }

    // How many pixels wide the picture is that would be painted in this size.
    static float GetPixelWidth(Pictures& pictures, const Picture& picture, float pixelsPerUnit)
    {
        pictures.Locate(picture, pixelsPerUnit);
        pictures.WaitForMissing();
        // The result is used without a test for null, so the picture must be one that can be
        // drawn, and the options must let it wait.
        return pictures.Locate(picture, pixelsPerUnit)->span.x;
    }

    Color Photograph()
    {
        // A new Pictures for each call has no textures yet, so whatever lasts from one call to the
        // next comes from the cache folder.
        Pictures pictures(screen.GetRenderer(), GetOptions());
        Painter painter(screen.GetRenderer(), pictures, screen.GetView());
        painter.DrawPicture(pictures.Get(ImageName("ui/box")), TestScreen::CANVAS, Rect::Around({}, {400, 200}), {});
        painter.Finish();
        const Pixels pixels = painter.Photograph();
        // Four bytes a pixel, row by row: at 270 by 480 the middle is pixel 240 * 270 + 135 =
        // 64935, which begins at byte 259740.
        const std::uint8_t* middle = &pixels.rgba[static_cast<std::size_t>(pixels.height / 2 * pixels.width + pixels.width / 2) * 4];
        return {static_cast<float>(middle[0]) / 255, static_cast<float>(middle[1]) / 255, static_cast<float>(middle[2]) / 255, 1};
    }

    // Each of these three paths is built from the one before, so their order matters.
    const TemporaryFolder temporary;
    const fs::path folder = temporary.GetPath();
    const fs::path art = folder / "art";
    TestScreen screen;
};

TEST_F(PicturesTest, KnowsSizesAndMarginsBeforeAnythingIsDrawn)
{
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, 300, 7, 32, SDL_PIXELFORMAT_RGBA32);
    IMG_SavePNG(surface, (art / "ui/photo.png").c_str());
    SDL_FreeSurface(surface);
    Write("ui/broken.svg", "<svg height=\"3\">");

    Pictures pictures(screen.GetRenderer(), GetOptions());
    const Picture& box = pictures.Get(ImageName("ui/box"));
    EXPECT_EQ(box.GetSize(), (Vec2{40, 20}));
    EXPECT_EQ(box.GetMargins(), (Margins{1, 2, 3, 4}));
    EXPECT_EQ(pictures.Get(ImageName("ui/photo")).GetSize(), (Vec2{300, 7}));
    EXPECT_EQ(GetPixelWidth(pictures, pictures.Get(ImageName("ui/photo")), 1), 300);

    // The list is in order and names the broken drawing too; only Get throws for it. The slices
    // file is not a picture and stays out.
    EXPECT_THAT(pictures.List("ui"), testing::ElementsAre(ImageName("ui/box"), ImageName("ui/broken"), ImageName("ui/photo")));
    EXPECT_EQ(pictures.Find(ImageName("ui/none")), nullptr);
    EXPECT_THAT([&] { pictures.Get(ImageName("ui/none")); }, testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr("ui/none")));
    EXPECT_THAT([&] { pictures.Get(ImageName("ui/broken")); }, testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr("ui/broken.svg")));
}

TEST_F(PicturesTest, FollowsTheSizeOnScreenOnceItIsSteady)
{
    Pictures pictures(screen.GetRenderer(), GetOptions());
    fs::copy(art / "ui/box.svg", art / "ui/other.svg");
    pictures.SetPixelsPerCanvasUnit(1);
    const Picture& box = pictures.Get(ImageName("ui/box"));
    EXPECT_EQ(GetPixelWidth(pictures, box, 1), 40);
    // It grows through many sizes: none of them is drawn.
    for (float size = 1; size < 4; size *= 1.05F) {
        pictures.Update();
        EXPECT_EQ(GetPixelWidth(pictures, box, size), 40);
    }
    // Now the size stays at 4: within 20 frames the box must be drawn anew, 40 * 4 = 160 pixels
    // wide.
    for (int frame = 0; frame < 20; frame++) {
        pictures.Update();
        GetPixelWidth(pictures, box, 4);
    }
    EXPECT_EQ(GetPixelWidth(pictures, box, 4), 160);
    EXPECT_EQ(GetPixelWidth(pictures, box, 1), 40) << "both sizes may be on the screen at once";

    // This picture has no drawn size to fall back on, so it must come at once, and even a size
    // without bounds stays within 4096 pixels.
    const float boundless = GetPixelWidth(pictures, pictures.Get(ImageName("ui/other")), std::numeric_limits<float>::infinity());
    EXPECT_LT(boundless, 4097);
}

TEST_F(PicturesTest, NoFrameWaitsForAPicture)
{
    Pictures pictures(screen.GetRenderer(), GetOptions(false));
    pictures.WaitForMissing(); // for the first one, which may
    const Picture& box = pictures.Get(ImageName("ui/box"));
    EXPECT_EQ(pictures.Locate(box, 1), nullptr);
    EXPECT_FALSE(pictures.WaitForMissing());

    Write("ui/torn.svg", R"(<svg width="10" height="10" viewBox="0 0 10 10">)");
    const LogCapture log;
    const PictureSet set(pictures, {ImageName("ui/box"), ImageName("ui/torn")});
    // Gives up after 5000 turns of about a millisecond or more, so a set that never gets ready
    // fails the test instead of hanging it.
    for (int i = 0; i < 5000 && !set.IsReady(); i++) {
        pictures.Update();
        SDL_Delay(1);
    }
    EXPECT_TRUE(set.IsReady()) << "a file that cannot be drawn must not keep a screen closed";
    EXPECT_NE(pictures.Locate(box, 1), nullptr);
}

TEST_F(PicturesTest, KeepsDrawnPicturesUntilTheArtChanges)
{
    EXPECT_EQ(Photograph(), (Color{1, 0, 0, 1}));
    const auto kept = [&] { return std::vector<fs::path>(fs::directory_iterator(folder / "cache"), fs::directory_iterator()); };
    ASSERT_EQ(kept().size(), 1u);
    // A second name for the same file tells whether it was written anew.
    fs::create_hard_link(kept().front(), folder / "kept");
    EXPECT_EQ(Photograph(), (Color{1, 0, 0, 1}));
    EXPECT_TRUE(fs::equivalent(kept().front(), folder / "kept"));

    WriteBox("#0000ff");
    EXPECT_EQ(Photograph(), (Color{0, 0, 1, 1}));

    // A cached file cut to half its length must not spoil the picture.
    fs::resize_file(kept().front(), fs::file_size(kept().front()) / 2);
    EXPECT_EQ(Photograph(), (Color{0, 0, 1, 1}));
}

TEST_F(PicturesTest, DropsWhatIsNotNeededBeforeMemoryRunsOut)
{
    // Each takes 8 MB.
    constexpr int MAPS = 9;
    for (int i = 0; i < MAPS; i++)
        Write("scenery/map-" + std::to_string(i) + ".svg",
            R"(<svg width="1080" height="1920" viewBox="0 0 1080 1920"><rect width="9" height="9" fill="red"/></svg>)");
    Pictures pictures(screen.GetRenderer(), GetOptions());
    const ImageName held("scenery/map-0");
    const PictureSet set(pictures, {held});
    for (int i = 0; i < MAPS; i++) {
        const Picture& map = pictures.Get(ImageName("scenery/map-" + std::to_string(i)));
        for (int frame = 0; frame < 3; frame++) {
            pictures.Update();
            pictures.Locate(map, 1);
            pictures.WaitForMissing();
            ASSERT_NE(pictures.Locate(map, 1), nullptr);
        }
        // A map is 1080 * 1920 * 4 = 8294400 bytes. Eight of them stay just below 64 MiB, which is
        // 67108864, and nine would pass it, so one must have gone by then.
        EXPECT_LT(pictures.GetTextureBytes(), 64u << 20);
    }
    // There is no wait before this: the map in the set must still be there, though eight others
    // came after it.
    EXPECT_NE(pictures.Locate(pictures.Get(held), 1), nullptr);
}

}
