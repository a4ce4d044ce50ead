/*
 * Checks a collection that stores objects of different classes behind one base class and finds the
 * class again by the name written as __type. The test classes describe their members to
 * Boost.Describe, and the fixture registers two of them under their names. Bad entries are left
 * out with the rest kept, while damaged texts and unregistered classes end in exceptions.
 */
#include "foundation/PolymorphicCollection.h"
#include "engine/core/Describe.h"
#include "engine/core/RecordCode.h"
#include "foundation/JsonHelper.h"
#include <gtest/gtest.h>

namespace zarn {

struct TestItem {
    virtual ~TestItem() = default;
    int count = 1;
};
BOOST_DESCRIBE_STRUCT(TestItem, (), (count))

struct TestLives : TestItem {
    int refill = 0;
};
BOOST_DESCRIBE_STRUCT(TestLives, (TestItem), (refill))

struct TestTokens : TestItem {
    std::string character;
};
BOOST_DESCRIBE_STRUCT(TestTokens, (TestItem), (character))

}

// An explicit instantiation has to stand in a namespace that encloses its template, so zarn is
// closed here and opened again below.
template struct engine::Record<zarn::TestLives>;
template struct engine::Record<zarn::TestTokens>;

namespace zarn {

class PolymorphicCollectionTest : public testing::Test {
protected:
    PolymorphicCollectionTest() { m_items.Add<TestLives>("Lives").Add<TestTokens>("Tokens"); }

    PolymorphicCollection<TestItem> m_items;
};

TEST_F(PolymorphicCollectionTest, ItemsComeBackAsTheirClasses)
{
    std::vector<std::shared_ptr<TestItem>> stored;
    auto tokens = std::make_shared<TestTokens>();
    tokens->count = 12;
    tokens->character = "tirlo_kavu";
    stored.push_back(tokens);
    stored.push_back(std::make_shared<TestLives>());

    const std::string text = m_items.Serialize(stored);
    // Members of the base come first, then those of the class, and __type closes the object.
    EXPECT_EQ(text, R"([{"count":12,"character":"tirlo_kavu","__type":"Tokens"},{"count":1,"refill":0,"__type":"Lives"}])");

    const auto read = JsonHelper::DeserializePolymorphicCollection(text, "inventory", m_items);
    ASSERT_EQ(read.size(), 2U);
    const auto* readTokens = dynamic_cast<const TestTokens*>(read[0].get());
    ASSERT_TRUE(readTokens);
    EXPECT_EQ(readTokens->count, 12);
    EXPECT_EQ(readTokens->character, "tirlo_kavu");
    EXPECT_TRUE(dynamic_cast<const TestLives*>(read[1].get()));
}

TEST_F(PolymorphicCollectionTest, LeavesOutOnlyWhatItCannotRead)
{
    const engine::LogCapture log;
    // Only the last of five entries survives. The others have an unregistered type, are null, lack
    // __type, or hold a text where a number belongs.
    const auto read = m_items.Deserialize(
        R"([{"__type":"Retired","count":3}, null, {"count":4}, {"__type":"Lives","count":"many"}, {"__type":"Lives","count":5}])", "inventory");
    ASSERT_EQ(read.size(), 1U);
    EXPECT_EQ(read[0]->count, 5);
    // The warning names the text and the index of the entry, counted from 0 over all entries.
    EXPECT_TRUE(log.Has(engine::LogLevel::Warning, "inventory, 0"));
    EXPECT_TRUE(log.Has(engine::LogLevel::Warning, "inventory, 3"));
}

TEST_F(PolymorphicCollectionTest, ReportsDamagedTexts)
{
    // Unlike a bad entry, a text that is cut off or is no array fails as a whole.
    for (const char* text : {"", "[{", "{}", "null"})
        EXPECT_THROW(m_items.Deserialize(text, "inventory"), engine::JsonError) << text;

    // Stranger was never added, so there is no name to write as its __type.
    struct Stranger : TestItem { };
    EXPECT_THROW(m_items.Serialize(std::vector{std::make_shared<Stranger>()}), std::logic_error);
}

}
