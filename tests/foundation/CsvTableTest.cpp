#include "foundation/CsvReader.h"
#include <gtest/gtest.h>

namespace zarn {

TEST(CsvReader, ReadsTheDialect)
{
    struct Case {
        const char* text;
        std::vector<CsvTable::Row> rows;
    };
    const Case cases[] = {
        {"", {}},
        {"a,b,c\r\n1,2,3", {{"a", "b", "c"}, {"1", "2", "3"}}},
        {"a,,c\ra,b,\n,a\n\n", {{"a", "", "c"}, {"a", "b"}, {"", "a"}}},
        {"a\n\nb", {{"a"}, {}, {"b"}}},
        {"\"x, y\",z", {{"x, y", "z"}}},
        {" a , say \"b\" now", {{" a ", " say \"b\" now"}}},
        // Doubled quotes stay doubled, wherever they stand in the cell.
        {"\"a\"\"b\",c", {{"a\"\"b", "c"}}},
        {"\"\"\"Hi,\"\" she said\",c", {{"\"\"Hi,\"\" she said", "c"}}},
        {"\"say \"\"b\"\"\",c", {{"say \"\"b\"\"", "c"}}},
        {"\"\",a", {{"", "a"}}},
        // Cells over several lines; a comma inside cuts them into lines as well.
        {"k,\"one\ntwo\",v\nnext", {{"k", "one\ntwo", "v"}, {"next"}}},
        {"k,\"one,more\ntwo\",v", {{"k", "one\nmore\ntwo", "v"}}},
        {"k,\"one\n\ntwo", {{"k", "one\ntwo"}}},
        // One quote alone opens a cell, closes an open one, and after a quoted field opens that one again.
        {"k,\"\none\n\",v", {{"k", "\none", "v"}}},
        {"k,\"one\"\"\ntwo\",v", {{"k", "one\ntwo", "v"}}},
    };
    for (const Case& c : cases) {
        CsvTable table = CsvReader::ReadCsv(c.text);
        std::vector<CsvTable::Row> rows;
        for (int row = 0; row < table.GetRowsCount(); row++)
            rows.push_back(table.GetRow(row));
        EXPECT_EQ(rows, c.rows) << c.text;
    }
}

TEST(CsvTable, GrowsWhereItIsTouched)
{
    CsvTable table;
    EXPECT_EQ(table.ToString(), "");
    EXPECT_EQ(table(5, 3), "");
    EXPECT_EQ(table.GetRowsCount(), 6);
    EXPECT_EQ(table.GetRow(5).size(), 4U);
    EXPECT_THROW(table(-1, 0), std::out_of_range);
    EXPECT_THROW(table(7, -1), std::out_of_range);
    EXPECT_EQ(table.GetRowsCount(), 6);
}

TEST(CsvTable, WritesEveryCellBetweenQuotes)
{
    CsvTable table;
    table.SetOrConcat(0, 0, "a");
    table.SetOrConcat(0, 1, "b");
    table.SetOrConcat(0, 1, ",c");
    table.GetRow(1);
    EXPECT_EQ(table.ToString(), "\"a\",\"b,c\"\n\n");
    EXPECT_EQ(CsvReader::ReadCsv(table.ToString())(0, 1), "b,c");
}

}
