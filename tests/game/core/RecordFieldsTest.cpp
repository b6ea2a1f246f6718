/*
 * Checks the helpers that copy, compare and print records through their Boost.Describe field
 * lists. A derived reply with lists, a map, a pointer and an excluded field covers the different
 * kinds of fields, and its base class shows how inherited fields are treated.
 */
#include "game/core/RecordFields.h"

#include <gtest/gtest.h>

#include <boost/describe/class.hpp>

namespace {

using namespace game;

struct Item {
    int item_id = 0;
    std::optional<std::string> name;
    BOOST_DESCRIBE_CLASS(Item, (), (item_id, name), (), ())
};
struct Reply {
    int code = 0;
    BOOST_DESCRIBE_CLASS(Reply, (), (code), (), (hidden))
private:
    int hidden = 0;
};
struct ItemsReply : Reply {
    std::vector<std::shared_ptr<Item>> items;
    std::map<int, std::string> names;
    std::shared_ptr<Item> first;
    std::string master;
    // Names the fields that copying and comparing skip when their last argument is true. Printing
    // omits them as well.
    static constexpr std::string_view notSerialized[] = {"master"};
    BOOST_DESCRIBE_CLASS(ItemsReply, (Reply), (items, names, first, master), (), ())
};

std::shared_ptr<Item> MakeItem(int id, std::optional<std::string> name) {
    auto item = std::make_shared<Item>();
    item->item_id = id, item->name = std::move(name);
    return item;
}

TEST(RecordFields, CopiesListsAndSharesRecords) {
    ItemsReply from, to;
    from.items = {MakeItem(1, "Boots"), MakeItem(2, std::nullopt)};
    from.master = "kept here";
    to.first = MakeItem(9, "old");
    Utility::AllFieldsCopy(to, from, true);
    // Comparing the lists compares their pointers, so this holds only if both replies share the
    // same Item objects.
    EXPECT_EQ(to.items, from.items);
    // A null pointer in the source replaces the old record instead of leaving it in place.
    EXPECT_EQ(to.first, nullptr);
    EXPECT_EQ(to.master, "");
    EXPECT_TRUE(Utility::AllFieldsEquals(from, to, true));
    // With false the excluded field counts too, and master differs: "kept here" against an empty
    // text.
    EXPECT_FALSE(Utility::AllFieldsEquals(from, to, false));

    to.items[0] = MakeItem(1, "Boots");
    // Records are compared by their contents, so a separate Item with equal fields is still equal.
    EXPECT_TRUE(Utility::AllFieldsEquals(from, to, true));
    to.items[0]->name.reset();
    EXPECT_FALSE(Utility::AllFieldsEquals(from, to, true));
}

TEST(RecordFields, PrintsOwnFieldsFirst) {
    ItemsReply reply;
    reply.items = {MakeItem(1, "Boots"), MakeItem(2, std::nullopt)};
    reply.names = {{7, "seven"}};
    // Fields of the derived type come before the inherited code. The private field hidden doesn't
    // appear, and strings are quoted in the map but not as a field of a record.
    EXPECT_EQ(Utility::ToDefaultString(reply),
              "ItemsReply{\n"
              "    items=< [0]=Item{\n    item_id=1,\n    name=Boots\n}, [1]=Item{\n    item_id=2,\n    "
              "name=(null)\n} >,\n"
              "    names=< [7]=\"seven\" >,\n"
              "    first=(null),\n"
              "    code=0\n}");
}

}  // namespace
