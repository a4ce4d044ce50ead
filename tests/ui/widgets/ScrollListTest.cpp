/*
 * Fills a scroll list with rows of received items and checks their texts, the handling of an
 * unknown item and the scrolling that brings a row into view. The template for the rows is set
 * before the first row is added. The rows are kept, because the later checks reveal them by their
 * place in the list.
 */
#include "ui/widgets/ScrollList.h"
#include "app/CoreInstaller.h"
#include "engine/Stage.h"
#include "engine/core/Log.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "tests/Folders.h"
#include "ui/widgets/ReceivableItemElement.h"
#include <gtest/gtest.h>

using namespace engine;

namespace zarn {

// A list of what the player gets, as a screen would show it.
TEST(ScrollList, ShowsItemsAndRevealsTheOneThatIsWanted)
{
    Stage stage({.width = 270, .height = 480, .headless = true}, CONTENT_FOLDER);
    CoreInstaller::Install(stage, CONTENT_FOLDER);
    SceneObject& canvas = stage.GetTree().GetRoot().AddChild("Canvas");
    canvas.Add<Canvas>();
    auto& list = stage.GetTemplates().Create<ScrollList>(TemplateName("ui/list"), canvas);
    list.SetRow(TemplateName("ui/item"));

    // Lives with the id "unlimited" are a time in minutes, shown in its largest whole unit: 90
    // gives "1h", dropping the half hour, and 2880 gives "2d". Without that id, 90 is a plain
    // count.
    const struct {
        ItemType type;
        const char* id;
        int amount;
        const char* shown;
    } ITEMS[] = {
        {ItemType::SoftCurrency, "", 1500, "1500"},
        {ItemType::PowerUp, "hammer", 2, "2"},
        {ItemType::Lives, "", 90, "90"},
        {ItemType::Lives, "unlimited", 45, "45m"},
        {ItemType::Lives, "unlimited", 90, "1h"},
        {ItemType::Lives, "unlimited", 2880, "2d"},
        {ItemType::CharacterTokens, "tirlo_kavu", 7, "7"},
    };
    std::vector<SceneObject*> rows;
    for (const auto& [type, id, amount, shown] : ITEMS) {
        auto& item = list.AddRow<ReceivableItemElement>();
        EXPECT_TRUE(item.SetItem(type, id, amount)) << shown;
        EXPECT_TRUE(item.GetImage().GetObject().IsActive());
        EXPECT_EQ(item.GetObject().Get<Text>("Amount").GetText(), shown);
        rows.push_back(&item.GetObject());
    }
    const LogCapture log;
    // An unknown id is refused with a warning and without a picture, but its row stays and counts
    // as the eighth.
    auto& unknown = list.AddRow<ReceivableItemElement>();
    EXPECT_FALSE(unknown.SetItem(ItemType::PowerUp, "spoon", 3));
    EXPECT_FALSE(unknown.GetImage().GetObject().IsActive());
    EXPECT_TRUE(log.Has(LogLevel::Warning, "spoon"));

    // Eight rows of 150 with 14 between them, and 10 at each end, in a window of 900.
    const float range = 8 * 150 + 7 * 14 + 20 - 900;
    // Each call starts from where the previous one left the list, so the order of the checks below
    // matters.
    const auto reveal = [&](const SceneObject& row) {
        list.Reveal(row);
        return list.GetView().GetScrolled().y;
    };
    // This row spans 338 to 488 and is already in the window, so nothing moves.
    EXPECT_NEAR(reveal(*rows[2]), 0, 0.1);
    // The last row ends at 1308; less the window of 900 that is 408, the range of 418 without the
    // end margin.
    EXPECT_NEAR(reveal(unknown.GetObject()), range - 10, 0.1);
    // Spanning 666 to 816, this row is visible from 408 on, so the list stays.
    EXPECT_NEAR(reveal(*rows[4]), range - 10, 0.1);
    // Scrolling up stops at the top edge of the row, just past the margin of 10.
    EXPECT_NEAR(reveal(*rows[0]), 10, 0.1);

    list.Clear();
    // The range is read after a frame has followed the clearing.
    stage.Step(Stage::FRAME);
    EXPECT_EQ(list.GetView().GetRange().y, 0);
}

}
