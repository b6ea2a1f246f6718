#pragma once

// Two line-ups from the sample tables, for scenes that show a match without a server.
void GiveLineUps();
