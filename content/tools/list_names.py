"""Lists the names of content that the master tables of a server can refer to: list_names.py CONTENT RESULT"""
import json
import sys
from pathlib import Path

content, result = map(Path, sys.argv[1:])
sprites = json.loads((content / "Atlases/IconAtlas.atlas").read_text())["sprites"]
# NAME-CELL.json is the same scene in another cell of the pitch.
groups = {
    "Match scenes": {path.stem for path in content.glob("MatchPatternData/*.json") if "-" not in path.stem and not path.stem.startswith("Recruit")},
    "Skill icons": {name for name in sprites if name.startswith("Skill")},
    "Effects of skills": {path.stem for kind in ("hit", "trail", "burst", "aura", "area")
                          for path in content.glob(f"Match/Effects/{kind}Effect/*.json")},
    "Stadiums": {path.stem for path in content.glob("Match/Stadium/stadium*.json")},
}
result.write_text("\n".join("\n".join([title, *sorted(names), ""]) for title, names in groups.items()))
