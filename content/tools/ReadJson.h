#pragma once
#include <algorithm>
#include <boost/json.hpp>
#include <stdexcept>
#include <string>

#include "content/tools/Files.h"

namespace content {

// Reads a JSON file, which can contain comments and trailing commas. Error messages contain the file and the
// line.
inline boost::json::value ReadJson(const std::filesystem::path& file) {
    boost::json::parse_options options;
    options.allow_comments = true;
    options.allow_trailing_commas = true;
    boost::json::stream_parser parser({}, options);

    const std::string text = ReadText(file);
    boost::system::error_code error;
    const std::size_t parsedLength = parser.write_some(text, error);
    if (!error && parsedLength < text.size()) error = boost::json::error::extra_data;
    if (!error) parser.finish(error);
    if (!error) return parser.release();

    const auto parsedEnd = text.begin() + static_cast<std::ptrdiff_t>(std::min(parsedLength, text.size()));
    const auto line = 1 + std::count(text.begin(), parsedEnd, '\n');
    throw std::runtime_error(file.string() + ":" + std::to_string(line) + ": " + error.message());
}

}  // namespace content
