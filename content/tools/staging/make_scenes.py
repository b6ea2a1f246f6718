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
import traceback
from pathlib import Path

HERE = Path(__file__).resolve().parent


def build_scene(text_file):
    """Builds a scene. Returns the contents of its output files by name, and a list of errors."""
    from movement import SceneError
    from scene import Scene
    from tracks import Tracks

    files, errors = {}, []

    def build(name, cells, mirrored):
        for cell in cells if scene.anywhere else cells[:1]:
            version = Scene(text_file, mirrored_cell(cell) if mirrored else cell, mirrored)
            if not mirrored:
                errors.extend(f"{text_file.name}:{line}: {text}" for line, text in sorted(version.errors))
            files[name if cell == cells[0] else f"{name}-{cell}"] = serialize(Tracks(version).to_record(name))

    try:
        scene = Scene(text_file)
        build(scene.name, scene.cells, mirrored=False)
        for name, cells in scene.mirrored_versions:
            build(name, cells or scene.cells, mirrored=True)
    except SceneError as error:
        line, text = re.match(r"(?:line (\d+): )?(.*)", str(error)).groups()
        errors.append(f"{text_file.name}:{line or 1}: {text}")
    except Exception as error:  # caused by values that the parser doesn't check
        errors.append(f"{text_file.name}:{line_of(error)}: can't be built ({error!r})")
    return files, list(dict.fromkeys(errors))


def line_of(error):
    """Returns the line of the scene that was being processed when an error occurred, or 1 if it can't be determined. The functions that
    were running then have a local variable with the line itself, or with the shot, action or cue that was read from it."""
    found = 1
    for frame, _ in traceback.walk_tb(error.__traceback__):
        variables = frame.f_locals
        candidates = [variables.get("line"), *(getattr(variables.get(name), "line", None) for name in ("action", "cue")),
                      variables.get("shot", {}).get("line")]  # the shot is last, because its cues are on other lines
        found = next((line for line in candidates if isinstance(line, int)), found)
    return found


def mirrored_cell(cell):
    """Returns the cell on the other wing. Columns are numbered from 1 to 5."""
    row, column = divmod(cell, 10)
    return row * 10 + 6 - column


def serialize(file):
    """Converts a scene to JSON with one line per pattern, which is compact but still readable."""
    text = json.dumps(file, separators=(",", ":"))
    return re.sub(r'(\{"(?:UseCurrentPosition|TimeInSeconds|RunOnPlay)|"[A-Za-z0-9]+":\{"[A-Za-z]+PlaybackController)', r"\n\1", text) + "\n"


def tools_hash():
    """Returns a hash of these tools and the models, on which all output files depend."""
    digest = hashlib.sha256()
    figures = HERE.parent / "figures"
    for path in sorted([*HERE.glob("*.py"), figures / "figure.json", figures / "build_figures.py", *figures.glob("motions/*.json"),
                        HERE.parent / "stadium" / "stadium.json"]):
        digest.update(path.read_bytes())
    return digest.hexdigest()


class Output:
    """The output files of all scenes, and the errors that were found."""

    def __init__(self):
        self.files, self.errors = {}, []
        self.sources = {}  # the scene that builds each file

    def add(self, path, files):
        for name in files:
            source = self.sources.setdefault(name, path.name)
            has_cell = "-" in name  # would cause the same error again
            if source != path.name and not has_cell:
                self.errors.append(f"{path.name}: {source} also builds {name}")
        self.files.update(files)

    def write(self, folder):
        folder.mkdir(parents=True, exist_ok=True)
        for old in folder.glob("*.json"):
            if old.stem not in self.files and not self.errors:  # keeps the last valid version of scenes with errors
                old.unlink()
        for name, text in self.files.items():
            path = folder / f"{name}.json"
            if not path.exists() or path.read_text() != text:
                path.write_text(text)


def build_scenes(cache_files):
    """Builds scenes in parallel and stores those without errors in the cache. `cache_files` contains the path of the cache file for
    each scene. Yields the path, the output files and the errors of each scene."""
    with concurrent.futures.ProcessPoolExecutor(min(4, os.cpu_count())) as workers:
        for (path, cached), (files, errors) in zip(cache_files.items(), workers.map(build_scene, cache_files)):
            if not errors:
                temporary = cached.with_suffix(f".{os.getpid()}")
                temporary.write_text(json.dumps(files))
                temporary.rename(cached)
            yield path, files, errors


def main(scene_folder, result, cache):
    cache.mkdir(parents=True, exist_ok=True)
    tools = tools_hash()
    output, missing = Output(), {}
    for path in sorted(scene_folder.glob("*.scene")):
        scene_hash = hashlib.sha256((tools + path.name).encode() + path.read_bytes()).hexdigest()
        cached = cache / f"{scene_hash[:24]}.json"
        if cached.exists():
            output.add(path, json.loads(cached.read_text()))
        else:
            missing[path] = cached

    for path, files, errors in build_scenes(missing) if missing else ():
        output.errors += errors
        if not errors:
            output.add(path, files)
    output.write(result)
    if output.errors:
        sys.exit("\n".join(output.errors))


if __name__ == "__main__":
    if len(sys.argv) != 4:
        sys.exit(__doc__)
    main(*map(Path, sys.argv[1:]))
