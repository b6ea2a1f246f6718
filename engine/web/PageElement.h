#pragma once
#include <litehtml/litehtml.h>

#include <string_view>

#include "engine/web/PageLimits.h"

namespace engine {

// Creates a litehtml element that supports additional HTML features. If the page exceeds its limits, the
// element throws a std::length_error, which aborts the layout of the page.
litehtml::element::ptr MakePageElement(std::string_view tag, const litehtml::document::ptr& document,
                                       PageLimits& limits);

}  // namespace engine
