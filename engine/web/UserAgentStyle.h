#pragma once

namespace engine {

// The default style sheet of HtmlPage, similar to that of browsers. A page's own styles override it.
inline constexpr char userAgentStyle[] = R"(
html, body, div, p, h1, h2, h3, h4, h5, h6, ul, ol, dl, dt, dd, menu, pre, hr, blockquote, address, center,
header, footer, main, nav, section, article, aside, figure, figcaption, form, fieldset, details, summary {
    display: block;
}
head, link, meta, title, datalist, [hidden] { display: none; }
img, br { display: inline-block; }

body { margin: 8px; }
p, dl, pre, blockquote, figure { margin: 1em 0; }
blockquote, figure { margin-left: 40px; margin-right: 40px; }
dd { margin-left: 40px; }
pre { white-space: pre; }
center, h1[align="center"], h2[align="center"], h3[align="center"], h4[align="center"] { text-align: center; }
center > table, div[align="center"] > table { margin-left: auto; margin-right: auto; }
img[align="left"] { float: left; }
img[align="right"] { float: right; }
hr { margin: 0.5em auto; border-top: 1px solid #9A9A9A; }

h1, h2, h3, h4, h5, h6, b, strong, th { font-weight: bold; }
h1 { margin: 0.67em 0; font-size: 2em; }
h2 { margin: 0.83em 0; font-size: 1.5em; }
h3 { margin: 1em 0; font-size: 1.17em; }
h4 { margin: 1.33em 0; }
h5 { margin: 1.67em 0; font-size: 0.83em; }
h6 { margin: 2.33em 0; font-size: 0.67em; }

i, em, cite, dfn, var, address { font-style: italic; }
small, sub, sup { font-size: 0.83em; }
big { font-size: 1.2em; }
sub, sup { position: relative; top: 0.25em; }
sup { top: -0.4em; }
u, ins { text-decoration: underline; }
s, strike, del { text-decoration: line-through; }
mark { background: #FFFF00; }
a[href] { color: #0000EE; text-decoration: underline; }

ul, ol, menu { margin: 1em 0; padding-left: 40px; }
li ul, li ol { margin: 0; }
li { display: list-item; }
ul { list-style-type: disc; }
li ul { list-style-type: circle; }
li li ul { list-style-type: square; }
ol { list-style-type: decimal; }
ol[type^="a"] { list-style-type: lower-alpha; }
ol[type^="A"] { list-style-type: upper-alpha; }
ol[type^="i"] { list-style-type: lower-roman; }
ol[type^="I"] { list-style-type: upper-roman; }

table { display: table; border-spacing: 2px; }
caption { display: table-caption; text-align: center; }
thead, tbody, tfoot { display: table-row-group; }
tr { display: table-row; }
td, th { display: table-cell; padding: 1px; vertical-align: middle; }
th { text-align: center; }
table[cellpadding] td, table[cellpadding] th { padding: 5px; }
table[cellpadding="0"] td, table[cellpadding="0"] th { padding: 0; }
table[border], table[border] td, table[border] th { border: 1px solid #808080; }
table[border="0"], table[border="0"] td, table[border="0"] th { border: none; }
)";

}  // namespace engine
