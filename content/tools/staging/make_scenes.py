#!/usr/bin/env python3
"""Compiles match scenes to the files that the client plays: make_scenes.py TEXTS RESULT CACHE

RESULT receives a file for each scene and each cell of the pitch that the scene lists: NAME.json for the first cell,
NAME-CELL.json for the others. Errors are reported with file, line and reason. The run then fails, but still builds all
other scenes. CACHE stores the results by a hash of everything they depend on. The language of the scenes is described
in content/staging/README.md.
"""
import concurrent.futures
import hashlib
import json
import os
import re
import sys
from pathlib import Path

HERE = Path(__file__).resolve().parent


def files_of(text_file):
    """Returns the files of a scene by name, and its errors."""
    from moving import Problem
    from scene import Scene
    from tracks import Tracks

    files, problems = {}, []

    def play(name, cells, mirrored, anywhere):
        for cell in cells if anywhere else cells[:1]:
            there = cell // 10 * 10 + 6 - cell % 10 if mirrored else cell
            scene = Scene(text_file, there, mirrored)
            if not mirrored:
                problems.extend(f"{text_file.name}:{line}: {text}" for line, text in sorted(scene.problems))
            files[name if cell == cells[0] else f"{name}-{cell}"] = written(Tracks(scene).file(name))

    try:
        scene = Scene(text_file)
        play(scene.name, scene.cells, False, scene.anywhere)
        for name, cells in scene.versions:
            play(name, cells or scene.cells, True, scene.anywhere)
    except Problem as problem:
        line, _, text = re.match(r"(?:line (\d+)(: ))?(.*)", str(problem)).groups()
        problems.append(f"{text_file.name}:{line or 1}: {text}")
    return files, list(dict.fromkeys(problems))


def written(file):
    """Serializes compactly, but with one line per pattern, to keep the files readable."""
    text = json.dumps(file, separators=(",", ":"))
    return re.sub(r'(\{"(?:UseCurrentPosition|TimeInSeconds|RunOnPlay)|"[A-Za-z0-9]+":\{"[A-Za-z]+PlaybackController)', r"\n\1", text) + "\n"


def tools_hash():
    digest = hashlib.sha256()
    figures = HERE.parent / "figures"
    for path in sorted([*HERE.glob("*.py"), figures / "figure.json", figures / "build_figures.py", *figures.glob("motions/*.json"),
                        HERE.parent / "stadium" / "stadium.json"]):
        digest.update(path.read_bytes())
    return digest.hexdigest()


def main(texts, result, cache):
    tools, results, missing, makers, problems = tools_hash(), {}, {}, {}, []

    def take(path, files):
        for name in files:  # other cells would report the same conflict again
            if "-" not in name and makers.setdefault(name, path.name) != path.name:
                problems.append(f"{path.name}: {makers[name]} also makes {name}")
        results.update(files)

    cache.mkdir(parents=True, exist_ok=True)
    for path in sorted(texts.glob("*.scene")):
        kept = cache / (hashlib.sha256((tools + path.name).encode() + path.read_bytes()).hexdigest()[:24] + ".json")
        if kept.exists():
            take(path, json.loads(kept.read_text()))
        else:
            missing[path] = kept
    if missing:
        with concurrent.futures.ProcessPoolExecutor(min(4, os.cpu_count())) as workers:
            for (path, kept), (files, wrong) in zip(missing.items(), workers.map(files_of, missing)):
                problems += wrong
                if not wrong:
                    part = kept.with_suffix(f".{os.getpid()}")
                    part.write_text(json.dumps(files))
                    part.rename(kept)
                    take(path, files)
    result.mkdir(parents=True, exist_ok=True)
    for old in result.glob("*.json"):
        if old.stem not in results and not problems:  # after an error it may be the last valid version of a scene
            old.unlink()
    for name, text in results.items():
        path = result / f"{name}.json"
        if not path.exists() or path.read_text() != text:
            path.write_text(text)
    if problems:
        sys.exit("\n".join(problems))


if __name__ == "__main__":
    if len(sys.argv) != 4:
        sys.exit(__doc__)
    main(*map(Path, sys.argv[1:]))
