"""Lists the names of content that the master tables of a server can refer to: list_names.py CONTENT RESULT"""
import json
import sys
from pathlib import Path

content, result = map(Path, sys.argv[1:])
sprites = json.loads((content / "Atlases/IconAtlas.atlas").read_text())["sprites"]
scenes = {path.stem for path in content.glob("MatchPatternData/*.json") if not path.stem.startswith("Recruit")}
groups = {
    "Match scenes": {name for name in scenes if "-" not in name},  # NAME-CELL.json is the same scene in another cell of the pitch
    "Skill icons": {name for name in sprites if name.startswith("Skill")},
    "Effects of skills": {path.stem for kind in ("hit", "trail", "burst", "aura", "area")
                          for path in content.glob(f"Match/Effects/{kind}Effect/*.json")},
    "Stadiums": {path.stem for path in content.glob("Match/Stadium/stadium*.json")},
}

lines = []
for title, names in groups.items():
    lines += [title, *sorted(names), ""]
result.write_text("\n".join(lines))
