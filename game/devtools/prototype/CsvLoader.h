#pragma once
#include <boost/describe/members.hpp>
#include <boost/mp11/algorithm.hpp>
#include <charconv>
#include <string>
#include <string_view>
#include <vector>

#include "engine/resources/Resources.h"
#include "game/core/Debug.h"

namespace game {

// Loads a table from comma-separated text whose first line contains the column names. T is the row type. It
// must be described with BOOST_DESCRIBE_CLASS and have a public member for each column.
template <class T>
class CsvLoader {
public:
    const std::vector<T>& All() const { return Masters; }

    void Load(const std::string& filePath) { Parse(engine::Resources::Text(filePath).value_or("")); }

    // Skips blank lines, and lines with missing or extra fields.
    void Parse(std::string_view text) {
        Masters.clear();
        text.remove_prefix(std::min(text.find_first_not_of(" \t\r\n"), text.size()));
        const auto header = Split(TakeLine(text), ',');
        while (!text.empty()) {
            const std::string_view line = TakeLine(text);
            const auto fields = Split(line, ',');
            if (fields.size() == 1) continue;  // a blank line
            if (fields.size() != header.size()) {
                Debug::LogWarning("can't load: ", line);
                continue;
            }

            T& record = Masters.emplace_back();
            for (std::size_t i = 0; i < fields.size(); ++i) SetField(record, header[i], fields[i]);
        }
    }

private:
    // Removes the first line from the text and returns it without trailing spaces.
    static std::string_view TakeLine(std::string_view& text) {
        std::string_view line = text.substr(0, text.find('\n'));
        text.remove_prefix(std::min(line.size() + 1, text.size()));
        while (!line.empty() && (line.back() == '\r' || line.back() == ' ')) line.remove_suffix(1);
        return line;
    }
    static std::vector<std::string_view> Split(std::string_view line, char separator) {
        std::vector<std::string_view> fields;
        std::size_t end = line.find(separator);
        while (end != line.npos) {
            fields.push_back(line.substr(0, end));
            line.remove_prefix(end + 1);
            end = line.find(separator);
        }
        fields.push_back(line);
        return fields;
    }
    static void SetField(T& record, std::string_view column, std::string_view value) {
        bool isKnown = false;
        using Fields = boost::describe::describe_members<T, boost::describe::mod_public>;
        boost::mp11::mp_for_each<Fields>([&](auto field) {
            if (column != field.name) return;

            isKnown = true;
            auto& target = record.*field.pointer;
            if constexpr (std::is_same_v<std::decay_t<decltype(target)>, std::string>)
                target = value;
            else
                std::from_chars(value.data(), value.data() + value.size(), target);
        });
        if (!isKnown) LogUnknownColumn(column, value);
    }
    // Also points out spaces in the column's name, because they are easily overlooked.
    static void LogUnknownColumn(std::string_view column, std::string_view value) {
        Debug::LogError("key = ", column, " value = ", value);
        if (column.find(' ') != column.npos)
            Debug::LogError("hankaku space");
        else if (column.find("　") != column.npos)
            Debug::LogError("zenkaku space");
    }

    std::vector<T> Masters;
};

}  // namespace game
