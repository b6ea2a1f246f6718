#!/usr/bin/env python3
"""Compiles match scenes to the files that the client plays: make_scenes.py SCENES RESULT CACHE

SCENES: folder of the *.scene files. content/staging/README.md describes their format.
RESULT: output folder. It contains a file for each scene and each cell of the pitch that the scene lists: NAME.json for the
first cell, NAME-CELL.json for the others.
CACHE: folder that stores the output files by a hash of everything they depend on.

Errors are printed with file, line and reason. If there are any, the program fails, but still builds all other scenes.
"""
import concurrent.futures
import hashlib
import json
import os
import re
import sys
from pathlib import Path

HERE = Path(__file__).resolve().parent


def build_scene(text_file):
    """Builds a scene. Returns the contents of its output files by name, and a list of errors."""
    from movement import SceneError
    from scene import Scene
    from tracks import Tracks

    files, problems = {}, []

    def build(name, cells, mirrored, anywhere):
        for cell in cells if anywhere else cells[:1]:
            actual_cell = cell // 10 * 10 + 6 - cell % 10 if mirrored else cell
            scene = Scene(text_file, actual_cell, mirrored)
            if not mirrored:
                problems.extend(f"{text_file.name}:{line}: {text}" for line, text in sorted(scene.problems))
            files[name if cell == cells[0] else f"{name}-{cell}"] = serialize(Tracks(scene).to_record(name))

    try:
        scene = Scene(text_file)
        build(scene.name, scene.cells, False, scene.anywhere)
        for name, cells in scene.versions:
            build(name, cells or scene.cells, True, scene.anywhere)
    except SceneError as problem:
        line, _, text = re.match(r"(?:line (\d+)(: ))?(.*)", str(problem)).groups()
        problems.append(f"{text_file.name}:{line or 1}: {text}")
    return files, list(dict.fromkeys(problems))


def serialize(file):
    """Converts a scene to JSON with one line per pattern, which is compact but still readable."""
    text = json.dumps(file, separators=(",", ":"))
    return re.sub(r'(\{"(?:UseCurrentPosition|TimeInSeconds|RunOnPlay)|"[A-Za-z0-9]+":\{"[A-Za-z]+PlaybackController)', r"\n\1", text) + "\n"


def tools_hash():
    digest = hashlib.sha256()
    figures = HERE.parent / "figures"
    for path in sorted([*HERE.glob("*.py"), figures / "figure.json", figures / "build_figures.py", *figures.glob("motions/*.json"),
                        HERE.parent / "stadium" / "stadium.json"]):
        digest.update(path.read_bytes())
    return digest.hexdigest()


def main(scene_folder, result, cache):
    tools, results, missing, source_files, problems = tools_hash(), {}, {}, {}, []

    def add_files(path, files):
        for name in files:  # a name with a cell would cause the same error again
            if "-" not in name and source_files.setdefault(name, path.name) != path.name:
                problems.append(f"{path.name}: {source_files[name]} also builds {name}")
        results.update(files)

    cache.mkdir(parents=True, exist_ok=True)
    for path in sorted(scene_folder.glob("*.scene")):
        cached = cache / (hashlib.sha256((tools + path.name).encode() + path.read_bytes()).hexdigest()[:24] + ".json")
        if cached.exists():
            add_files(path, json.loads(cached.read_text()))
        else:
            missing[path] = cached
    if missing:
        with concurrent.futures.ProcessPoolExecutor(min(4, os.cpu_count())) as workers:
            for (path, cached), (files, errors) in zip(missing.items(), workers.map(build_scene, missing)):
                problems += errors
                if not errors:
                    temporary = cached.with_suffix(f".{os.getpid()}")
                    temporary.write_text(json.dumps(files))
                    temporary.rename(cached)
                    add_files(path, files)
    result.mkdir(parents=True, exist_ok=True)
    for old in result.glob("*.json"):
        if old.stem not in results and not problems:  # keeps the last valid version of scenes with errors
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
