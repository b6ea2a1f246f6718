#include <gtest/gtest.h>

#include <boost/json.hpp>

#include "game/net/AccountMessages.h"
#include "game/net/JsonUtility.h"
#include "game/net/RecordType.h"
#include "game/net/RequestCatalogue.h"
#include "game/net/ShopMessages.h"
#include "game/net/UnixTime.h"

namespace game {
namespace {

using boost::json::parse;

struct Leaf : DataBasis {
    int id = 0;
    RECORD(Leaf, id)
};

struct Tree : DataBasis {
    enum class Kind { None = 0, Oak = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(Kind, None, Oak)

    int id = 3;
    Text name = "new";
    std::optional<int> level = 4;
    float height = 0;
    bool isOld = false;
    Kind kind = Kind::None;
    List<int> tags = {8};
    Dictionary<int, Text> labels;
    std::shared_ptr<Leaf> leaf;
    List<Leaf> leaves;
    UnixTime planted;
    RECORD(Tree, id, name, level, height, isOld, kind, tags, labels, leaf, leaves, planted)
};

const std::string validRecord =
    R"({"id":5,"name":"x","level":null,"height":1.5,"isOld":true,"kind":2,"tags":[1,2],)"
    R"("labels":{"1":"a","2":null},"leaf":{"id":7},"leaves":[{"id":8},{"id":9}],"planted":90})";

TEST(Record, SurvivesAJsonRoundTrip) {
    Tree tree;
    ASSERT_TRUE(JsonUtility::JsonToObject(parse(validRecord), tree));

    EXPECT_EQ(tree.id, 5);
    EXPECT_FALSE(tree.level);
    EXPECT_EQ(tree.kind, Tree::Kind::Oak);
    EXPECT_EQ(tree.labels[1], "a");
    EXPECT_FALSE(tree.labels[2].HasValue());
    EXPECT_EQ(tree.leaves[0]->id, 8);
    EXPECT_EQ(tree.leaves[1]->id, 9);
    EXPECT_EQ(tree.planted.ToString(), "1970/01/01-00:01:30");
    EXPECT_EQ(JsonUtility::ToJson(tree), parse(validRecord));
}

// Each case sets a key of a valid record to `json`, or removes the key if `json` is null. `strict` and
// `lenient` are the expected values of the field in each mode; "-" means that reading fails.
TEST(Record, HandlesInvalidValues) {
    struct Case {
        const char *key, *json, *strict, *lenient;
    };
    const Case cases[] = {
        // key, json, strict, lenient
        {"id", "null", "0", "0"},
        {"id", nullptr, "0", "0"},
        {"id", "5.5", "6", "6"},
        {"id", "4.5", "4", "4"},
        {"id", "true", "1", "1"},
        {"id", "3000000000", "-", "0"},
        {"id", R"("5")", "-", "0"},
        {"isOld", "0.3", "true", "true"},
        {"kind", R"("Oak")", "-", "0"},
        {"height", nullptr, "0E0", "0E0"},
        {"name", "null", "null", "null"},
        {"name", "1", "-", "null"},
        {"name", nullptr, "-", "null"},
        {"level", nullptr, "-", "null"},
        {"level", "[]", "-", "null"},
        {"level", "3000000000", "-", "null"},
        {"tags", "null", "null", "null"},
        {"tags", "7", "-", "[8]"},
        {"tags", nullptr, "-", "[8]"},
        {"tags", R"([1,"2"])", "-", "[1,0]"},
        {"labels", R"({"x":"a"})", "-", "null"},
        {"labels", nullptr, "-", "null"},
        {"leaf", "null", "null", "null"},
        {"leaf", "7", "-", "null"},
        // If a nested record is missing, its fields are read from the enclosing record.
        {"leaf", nullptr, R"({"id":5})", R"({"id":5})"},
        {"leaves", R"([{"id":"8"}])", "-", R"([{"id":0}])"},
        {"leaves", R"([null,{"id":8}])", R"([{"id":8}])", R"([{"id":8}])"},
        {"leaves", R"([7,{"id":8}])", "-", R"([{"id":8}])"},
        {"planted", "null", "0", "0"},
        {"planted", R"("90")", "-", "0"},
    };

    for (const Case& c : cases) {
        boost::json::object json = parse(validRecord).as_object();
        if (c.json)
            json[c.key] = parse(c.json);
        else
            json.erase(c.key);

        for (bool isLenient : {false, true}) {
            Tree tree;
            bool isRead = JsonUtility::JsonToObject(json, tree, isLenient);
            std::string field = serialize(JsonUtility::ToJson(tree).at(c.key));
            EXPECT_EQ(isRead ? field : "-", isLenient ? c.lenient : c.strict)
                << c.key << ": " << (c.json ? c.json : "missing") << (isLenient ? ", lenient" : "");
        }
    }
}

TEST(Record, CopiesShareNestedRecords) {
    Tree tree;
    JsonUtility::JsonToObject(parse(validRecord), tree);
    auto copy = Clone(tree);
    EXPECT_EQ(*copy, tree);

    copy->leaves[0]->id = 20;
    EXPECT_EQ(tree.leaves[0]->id, 20);

    copy->leaves.pop_back();
    EXPECT_EQ(tree.leaves.size(), 2u);
    EXPECT_FALSE(*copy == tree);

    Tree absent, empty;
    empty.leaves = Empty;
    EXPECT_FALSE(absent == empty) << "a missing list differs from an empty list";
}

TEST(Record, PrintsWithoutSecrets) {
    MessageShopPurchaseAtGooglePlay::MessageSendData sale{.receipt = "abc", .signature = Text()};
    EXPECT_EQ(ToString(sale),
              "MessageSendData{\n"
              "    receipt=***,\n"
              "    signature=***\n"
              "}");

    Tree tree{.labels = {}, .leaves = {Clone(Leaf{.id = 1})}};
    EXPECT_NE(ToString(tree).find("name=new,\n"
                                  "    level=4,"),
              std::string::npos);
    EXPECT_NE(ToString(tree).find("labels=(null),\n"
                                  "    leaf=(null),\n"
                                  "    leaves=< [0]=Leaf{\n"
                                  "    id=1\n"
                                  "} >"),
              std::string::npos);

    EXPECT_EQ(JsonUtility::ToLogText(parse(R"({"a":[{"uuid":"u","id":1}]})")),
              R"({"a":[{"uuid":"***","id":1}]})");
}

TEST(Record, WritesItsOwnFieldsBeforeThoseOfItsBase) {
    MessageItemGetPresent::MessageReceiveData::UserPresentExtra present;
    EXPECT_TRUE(serialize(JsonUtility::ToJson(present)).starts_with(R"({"is_new":false,"result":0,"id":0,)"));
}

TEST(JsonUtility, ReadsASingleKey) {
    Text signature;
    EXPECT_TRUE(JsonUtility::JsonToObject(parse(R"({"signature":"s"})"), "signature", signature));
    EXPECT_EQ(signature, "s");
    EXPECT_FALSE(JsonUtility::JsonToObject(parse("{}"), "signature", signature));
    EXPECT_FALSE(JsonUtility::JsonToObject(parse("[]"), "signature", signature));
}

TEST(JsonUtility, DumpsOneValuePerLine) {
    DebugLogCapture log;
    JsonUtility::DumpJson(parse(R"({"a":1,"uuid":"u","b":[true]})"));
    EXPECT_TRUE(
        log.Contains("===== START =========================\n"
                     "  key[a] = [1] int64\n"
                     "  key[uuid] = [\"***\"] string\n"
                     "  key[b] = [] array\n"
                     "    ----- start -------------------------\n"
                     "      0 = [true] bool\n"
                     "    ----- end -------------------------\n"
                     "====== END ========================"));
}

TEST(UnixTime, AcceptsOnlyUtcTimes) {
    EXPECT_EQ(UnixTime(DateTime(1970, 1, 1, 0, 0, 30, DateTime::Kind::Utc)).Second, 30);
    EXPECT_EQ(UnixTime(DateTime::FromUnix(0).AddSeconds(-29.9)).Second, -29);
    EXPECT_THROW((UnixTime{DateTime::Now()}), std::invalid_argument);
    EXPECT_EQ(UnixTime(90) - UnixTime(30), 60);
}

// Returns example JSON for a type, with a value for every field and one element in each list. `number` is
// incremented for each value, so the values differ.
boost::json::value Example(const ValueType& type, int& number);

boost::json::object Example(const RecordType& type, int& number) {
    boost::json::object json;
    for (const auto& field : type.fields) json[field.name] = Example(*field.type, number);
    return json;
}

boost::json::value Example(const ValueType& type, int& number) {
    if (auto* nested = dynamic_cast<const values::NestedTypeBase*>(&type))
        return Example(nested->Type(), number);
    if (auto* list = dynamic_cast<const values::ListTypeBase*>(&type))
        return boost::json::array{Example(list->ElementType(), number)};
    if (dynamic_cast<const values::TextType*>(&type))
        return boost::json::string("text " + std::to_string(++number));
    if (type.name == "bool") return true;
    if (type.name == "float") return ++number + 0.5;
    if (type.name == "Dictionary<int, int>") return {{"4", ++number}};
    if (type.name == "Dictionary<int, game::Text>") return {{"4", "text"}};
    if (type.name.starts_with("Dictionary<")) return boost::json::object();
    return ++number;
}

TEST(RequestCatalogue, AllRecordsSurviveAJsonRoundTrip) {
    for (const RequestInfo& request : AllRequests())
        for (const RecordType* type : {request.sendType, request.receiveType}) {
            if (!type) continue;
            SCOPED_TRACE(request.name);
            int number = 0;
            const boost::json::object json = Example(*type, number);
            auto record = type->New();
            auto other = type->New();

            ASSERT_TRUE(type->Read(record.get(), json, JsonReadContext()));
            EXPECT_EQ(type->Write(record.get()), json);
            EXPECT_FALSE(type->Equals(record.get(), other.get()));

            ASSERT_TRUE(type->Read(other.get(), json, JsonReadContext()));
            EXPECT_TRUE(type->Equals(record.get(), other.get()));
        }
}

TEST(RequestCatalogue, FindsRequestsByPath) {
    EXPECT_EQ(FindRequest("user/login")->name, "MessageUserLogin");
    EXPECT_EQ(FindRequest("user/logout"), nullptr);
}

}  // namespace
}  // namespace game
