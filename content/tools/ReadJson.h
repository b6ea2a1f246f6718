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
    options.allow_comments = options.allow_trailing_commas = true;
    boost::json::stream_parser parser({}, options);
    const std::string text = ReadText(file);
    boost::system::error_code error;
    const std::size_t read = parser.write_some(text, error);
    if (!error && read < text.size()) error = boost::json::error::extra_data;
    if (!error) parser.finish(error);
    if (!error) return parser.release();
    const auto end = text.begin() + static_cast<std::ptrdiff_t>(std::min(read, text.size()));
    throw std::runtime_error(file.string() + ":" + std::to_string(1 + std::count(text.begin(), end, '\n')) +
                             ": " + error.message());
}

}  // namespace content
