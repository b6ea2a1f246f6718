#!/usr/bin/env python3
"""Builds the models stadium00.glb, stadium01.glb, stadium02.glb, goal.glb and ball.glb from stadium.json:

    build_stadium.py OUT_FOLDER

The client finds the parts of a stadium by the names of their nodes, which are children of the node "LightMap". The files in
content/Match/Stadium define the materials.
"""
import json
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent.parent / "figures"))
from build_figures import Glb  # noqa: E402

HERE = Path(__file__).resolve().parent
UP = np.array([0, 1, 0])


class Model:
    """A model that consists of named parts. Each part has one material and a list of quads (positions 4x3, texture coordinates
    4x2)."""

    def __init__(self, settings):
        self.settings, self.parts, self.positions = settings, [], {}

    def part(self, name, material, position=None):
        """Starts a new part. Animated parts have a position, to which their vertices are relative."""
        self.quads = []
        self.parts.append((name, material, self.quads))
        if position is not None:
            self.positions[len(self.parts) - 1] = position

    def quad(self, corners, facing, uv=((0, 1), (1, 1), (1, 0), (0, 0))):
        corners, uv = np.array(corners, float), np.array(uv, float)
        if np.cross(corners[2] - corners[0], corners[3] - corners[1]) @ facing < 0:
            corners, uv = corners[::-1], uv[::-1]
        self.quads.append((corners, uv))

    def floor(self, x0, x1, z0, z1, y=0.0):
        self.quad([[x0, y, z0], [x1, y, z0], [x1, y, z1], [x0, y, z1]], UP)

    def box(self, low, high):
        """Adds a box between two opposite corners: `low` has the smaller coordinates, `high` the larger ones."""
        low, high = np.array(low, float), np.array(high, float)
        for axis in range(3):
            a, b = (axis + 1) % 3, (axis + 2) % 3
            for side, facing in ((low, -1), (high, 1)):
                corners = []
                for s, t in ((0, 0), (1, 0), (1, 1), (0, 1)):
                    corner = side.copy()
                    corner[a], corner[b] = (low, high)[s][a], (low, high)[t][b]
                    corners.append(corner)
                self.quad(corners, np.eye(3)[axis] * facing)

    def write(self, path, root=None):
        glb = Glb()
        if root:
            glb.doc["nodes"].append({"name": root, "children": []})
            glb.doc["scenes"][0]["nodes"].append(0)
        nodes = glb.doc["nodes"][0]["children"] if root else glb.doc["scenes"][0]["nodes"]
        for number, (name, material, quads) in enumerate(self.parts):
            corners = np.array([q[0] for q in quads]) * [-1, 1, 1]
            normals = -np.cross(corners[:, 2] - corners[:, 0], corners[:, 3] - corners[:, 1])
            normals /= np.linalg.norm(normals, axis=1, keepdims=True) + 1e-12
            index = (np.arange(len(quads))[:, None] * 4 + [0, 2, 1, 0, 3, 2]).ravel()
            colour = self.settings["colours"].get(material, "FFFFFF")
            glb.doc["meshes"].append({"name": name, "primitives": [{"attributes": {
                "POSITION": glb.add_accessor(corners.reshape(-1, 3).astype("f4"), "VEC3", 5126, 34962, bounds=True),
                "NORMAL": glb.add_accessor(np.repeat(normals, 4, 0).astype("f4"), "VEC3", 5126, 34962),
                "TEXCOORD_0": glb.add_accessor(np.array([q[1] for q in quads]).reshape(-1, 2).astype("f4"), "VEC2", 5126, 34962)},
                "indices": glb.add_accessor(index.astype("u4"), "SCALAR", 5125, 34963), "material": len(glb.doc["materials"])}]})
            linear = [(int(colour[i:i + 2], 16) / 255) ** 2.2 for i in (0, 2, 4)]
            glb.doc["materials"].append({"name": "mt_" + material, "pbrMetallicRoughness": {
                "baseColorFactor": [*linear, 1], "metallicFactor": 0}})
            node = {"name": name, "mesh": len(glb.doc["meshes"]) - 1}
            if number in self.positions:
                node["translation"] = (np.array(self.positions[number], float) * [-1, 1, 1]).tolist()
            glb.doc["nodes"].append(node)
            nodes.append(len(glb.doc["nodes"]) - 1)
        glb.write(path)


def pitch(model):
    p = model.settings["pitch"]
    x, z, line = p["half width"], p["half length"], p["line"]
    model.part("apron", "apron")
    model.floor(-x - p["apron"], x + p["apron"], -z - p["apron"], z + p["apron"], -0.02)
    edges = np.linspace(-z, z, p["stripes"] + 1)
    for shade, first in (("grass", 0), ("grass_dark", 1)):
        model.part(shade, shade)
        for i in range(first, p["stripes"], 2):
            model.floor(-x - 1.2, x + 1.2, edges[i] - (1.2 if i == 0 else 0), edges[i + 1] + (1.2 if i + 1 == p["stripes"] else 0))
    model.part("lines", "line")

    def add_line(x0, x1, z0, z1):
        model.floor(x0 - line / 2, x1 + line / 2, z0 - line / 2, z1 + line / 2, 0.01)

    def add_arc(cx, cz, radius, start, end, steps, line=line):
        turn = np.radians(np.linspace(start, end, steps + 1))
        ring = np.column_stack([np.sin(turn), np.zeros(len(turn)), np.cos(turn)])
        for a, b in zip(ring, ring[1:]):
            model.quad([np.array([cx, 0.01, cz]) + r * v for r, v in
                        ((radius - line / 2, a), (radius + line / 2, a), (radius + line / 2, b), (radius - line / 2, b))], UP)

    def add_spot(cz):
        add_arc(0, cz, 0.1, 0, 360, 12, line=0.2)

    for side in (-1, 1):
        add_line(side * x, side * x, -z, z)
        add_line(-x, x, side * z, side * z)
        for half_width, depth in (p["box"], p["goal area"]):
            low, high = sorted((side * z, side * (z - depth)))
            add_line(-half_width, half_width, side * (z - depth), side * (z - depth))
            for edge in (-half_width, half_width):
                add_line(edge, edge, low, high)
        spot = side * (z - p["spot"])
        add_spot(spot)
        half = np.degrees(np.arccos((p["box"][1] - p["spot"]) / p["circle"]))
        middle = 180 if side > 0 else 0
        add_arc(0, spot, p["circle"], middle - half, middle + half, 24)
        for edge in (-1, 1):
            start = {(1, 1): 180, (1, -1): 270, (-1, -1): 0, (-1, 1): 90}[edge, side]
            add_arc(edge * x, side * z, 0.7, start, start + 90, 8)
    add_line(-x, x, 0, 0)
    add_arc(0, 0, p["circle"], 0, 360, 96)
    add_spot(0)


def sides_of(model):
    """Returns the four sides of the pitch: size of the advertising boards, outward direction, direction from left to right when
    looking outwards, distance of the touchline or goal line from the centre, and half its length."""
    x, z = model.settings["pitch"]["half width"], model.settings["pitch"]["half length"]
    return [("Large", np.array([1, 0, 0]), np.array([0, 0, -1]), x, z), ("Large", np.array([-1, 0, 0]), np.array([0, 0, 1]), x, z),
            ("Middle", np.array([0, 0, 1]), np.array([1, 0, 0]), z, x), ("Middle", np.array([0, 0, -1]), np.array([-1, 0, 0]), z, x)]


def tiers_of(model):
    """Returns the tiers of the stands: number of rows, depth and height of a step, distance of the first row from the line, and
    height of the first row."""
    s = model.settings["stands"]
    return s.get("tiers", [[s["rows"], *s["step"], s["distance"], s["first"]]])


def boards(model):
    b, gap = model.settings["boards"], model.settings["boards"]["length"] / 2 ** .5
    for size, repeat in (("Large", 3), ("Middle", 2)):  # number of boards on a texture
        model.part("Advertisement" + size, "boards")
        for kind, out, along, line_distance, half in sides_of(model):
            if kind != size:
                continue
            end = half + b["distance"] - gap
            count = repeat * round(2 * end / b["length"] / repeat)
            ends = np.linspace(-end, end, count + 1)
            for i in range(count):
                if out[0] < 0 and i == count // 2 and "tunnel" in model.settings:
                    continue  # leaves a gap for the tunnel
                foot = out * (line_distance + b["distance"])
                left, right = foot + along * ends[i], foot + along * ends[i + 1]
                cell = i % repeat / repeat
                model.quad([left, right, right + UP * b["height"], left + UP * b["height"]], -out,
                           ((cell, 1), (cell + 1 / repeat, 1), (cell + 1 / repeat, 0), (cell, 0)))
    model.part("AdvertisementSmall", "boards")  # one board diagonally across each corner
    x, z = (model.settings["pitch"][half] + b["distance"] for half in ("half width", "half length"))
    for sx, sz in ((1, 1), (1, -1), (-1, -1), (-1, 1)):
        ends = [np.array([sx * (x - gap), 0, sz * z]), np.array([sx * x, 0, sz * (z - gap)])]
        left, right = ends if sx * sz > 0 else ends[::-1]
        model.quad([left, right, right + UP * b["height"], left + UP * b["height"]], np.array([-sx, 0, -sz]))


def boards_and_stands(model):
    boards(model)
    s, sides, tunnel = model.settings["stands"], sides_of(model), model.settings.get("tunnel")
    model.part("stands", "concrete")
    for _, out, along, line_distance, half in sides:
        for rows, depth, height, distance, first in tiers_of(model):
            # The steps are lower than the audience, which would otherwise stand inside them.
            foot, half_width = out * (line_distance + distance) + UP * (first - .35), half + distance + 2
            top = foot + out * depth * rows + UP * height * rows
            model.quad([foot - along * half_width, foot + along * half_width, top + along * (half_width + depth * rows),
                        top - along * (half_width + depth * rows)], UP - out)
            model.quad([out * (line_distance + distance) - along * half_width, out * (line_distance + distance) + along * half_width,
                        foot + along * half_width, foot - along * half_width], -out)
        model.quad([top - along * half_width * 1.4, top + along * half_width * 1.4, top + along * half_width * 1.4 + UP * 2.2,
                    top - along * half_width * 1.4 + UP * 2.2], -out)
    # Home fans are on the left side and behind one goal. Every fourth row belongs to the same group, which
    # moves together.
    for team, team_sides in (("Home", sides[1::2]), ("Away", sides[0::2])):
        for group in range(4):
            for name, material, v0, lift in ((f"{team}Audience{group + 1}", "crowd", 0, 0),
                                             (f"{team}AudienceCloth{group + 1}", "crowd_cloth", .5, .02)):
                model.part(name, material)
                for _, out, along, line_distance, half in team_sides:
                    for tier, (rows, depth, height, distance, first) in enumerate(tiers_of(model)):
                        for row in range((group - tier) % 4, rows, 4):
                            foot = out * (line_distance + distance + depth * (row + .5) - lift) + UP * (first + height * row - .1)
                            half_width, head = half + distance + depth * row, UP * s["person"] * 1.25
                            ends = [(-half_width, half_width)]
                            if tunnel and out[0] < 0 and tier == 0 and first + height * row < tunnel["height"] + .4:
                                ends = [(-half_width, -tunnel["width"] / 2 - .3), (tunnel["width"] / 2 + .3, half_width)]
                            for start, end in ends:
                                left, right = foot + along * start, foot + along * end
                                u0, u1 = (row * 3 + (start + half_width) / s["person"]) / 16, (row * 3 + (end + half_width) / s["person"]) / 16
                                model.quad([left, right, right + head, left + head], -out, ((u0, v0 + .5), (u1, v0 + .5), (u1, v0), (u0, v0)))
    if tunnel:
        furniture(model)
    if "roof" in model.settings:
        roof(model)


def furniture(model):
    """Adds the players' tunnel and the benches of both clubs at the left touchline, and the corner flags."""
    t, b, p = model.settings["tunnel"], model.settings["benches"], model.settings["pitch"]
    line, front = -p["half width"], -p["half width"] - model.settings["stands"]["distance"] + .02
    half_width, height, canopy = t["width"] / 2, t["height"], line - model.settings["boards"]["distance"] - .1
    model.part("tunnel", "tunnel")  # its inside is dark, with a light at the end
    model.quad([[front, 0, -half_width], [front, 0, half_width], [front, height, half_width], [front, height, -half_width]], np.array([1, 0, 0]))
    for name, fraction, x in (("tunnel_light", .62, front + .01), ("tunnel_lamp", .34, front + .02)):
        model.part(name, name)
        model.quad([[x, 0, -half_width * fraction], [x, 0, half_width * fraction], [x, height * (fraction + .12), half_width * fraction],
                    [x, height * (fraction + .12), -half_width * fraction]], np.array([1, 0, 0]))
    model.part("canopy", "canopy")
    for z in (-half_width - .12, half_width):
        model.box([front, 0, z], [canopy, height, z + .12])
    model.box([front, height, -half_width - .12], [canopy + .3, height + .16, half_width + .12])
    model.part("canopy_edge", "team_light")
    model.quad([[canopy + .31, height, -half_width - .12], [canopy + .31, height, half_width + .12],
                [canopy + .31, height + .16, half_width + .12], [canopy + .31, height + .16, -half_width - .12]], np.array([1, 0, 0]))
    back, seat = line - model.settings["boards"]["distance"] + .25, b["seat"]
    for side in (-1, 1):
        start, end = sorted((side * b["from"], side * (b["from"] + b["length"])))
        model.part("bench", "bench")
        model.box([back + .12, seat, start], [back + .18, seat + .55, end])
        model.part("bench_seat", "bench_seat")
        model.box([back + .18, seat - .07, start], [back + .62, seat, end])
        model.part("bench_legs", "bench_roof")
        for z in np.linspace(start + .2, end - .2, 4):
            model.box([back + .3, 0, z - .04], [back + .5, seat - .07, z + .04])
        model.part("bench_roof", "bench_roof")  # a curved roof that consists of three surfaces
        shell = [[back - .02, 0], [back - .02, 1.55], [back + .22, 1.95], [back + .95, 2.12]]
        for (x0, y0), (x1, y1) in zip(shell, shell[1:]):
            for facing in (1, -1):
                model.quad([[x0, y0, start - .2], [x0, y0, end + .2], [x1, y1, end + .2], [x1, y1, start - .2]],
                           facing * np.array([y1 - y0, x0 - x1, 0]))
        model.part("bench_edge", "team_light")
        model.quad([[back + .955, 2.03, start - .2], [back + .955, 2.03, end + .2],
                    [back + .955, 2.13, end + .2], [back + .955, 2.13, start - .2]], np.array([1, 0, 0]))
    model.part("corner_poles", "post")
    for sx in (-1, 1):
        for sz in (-1, 1):
            x, z = sx * p["half width"], sz * p["half length"]
            model.box([x - .025, 0, z - .025], [x + .025, 1.5, z + .025])
    model.part("corner_flags", "corner_flag")
    for sx in (-1, 1):
        for sz in (-1, 1):
            x, z = sx * p["half width"], sz * p["half length"]
            for facing in (1, -1):
                model.quad([[x, 1.12, z], [x, 1.48, z], [x - sx * .26, 1.38, z + .05], [x - sx * .46, 1.30, z - .02]], np.array([0, 0, facing]))


def roof(model):
    """Adds a roof above the upper rows. It has an illuminated edge and hangs from the floodlight masts."""
    r = model.settings["roof"]
    rows, depth, height, distance, first = tiers_of(model)[-1]
    edges = []
    for _, out, along, line_distance, half in sides_of(model):
        back, top = line_distance + distance + depth * rows, first + height * rows + 2.2
        inner, half_width = line_distance + distance + depth * rows * (1 - r["cover"]), half + distance + 2 + depth * rows
        low, up = out * inner + UP * (top + r["rise"]), out * (back + 1) + UP * top
        wide_low = half + distance + 2 + depth * rows * (1 - r["cover"])
        edges.append((low, up, out, along, wide_low, half_width))
    model.part("roof", "roof")
    for low, up, out, along, a, b in edges:
        model.quad([low - along * a, low + along * a, up + along * b, up - along * b], -UP)
    model.part("cables", "cable")  # from the masts to the edge of the roof
    m, p = model.settings["masts"], model.settings["pitch"]
    for low, up, out, along, a, b in edges:
        for side in (-1, 1):
            corner = out * (m["distance"] + abs(out @ [p["half width"], 0, p["half length"]])) + along * side * (
                m["distance"] + abs(along @ [p["half width"], 0, p["half length"]]))
            head = corner + UP * (m["height"] - 3)
            for fraction in r["cables"]:
                end = low + along * side * a * fraction
                across = np.cross(head - end, out)
                across *= .07 / np.linalg.norm(across)
                model.quad([end - across, end + across, head + across, head - across], -out)
    model.part("roof_edge", "roof_light")
    for low, up, out, along, a, b in edges:
        model.quad([low - along * a, low + along * a, low + along * a + UP * .22, low - along * a + UP * .22], -out)


def flags(model):
    """Adds banners with emblems along the walls, and waving flags. Each flag is a separate node that rotates around the foot of
    its pole."""
    f, sides = model.settings["flags"], sides_of(model)
    rows, depth, height, distance, first = tiers_of(model)[-1]
    for team, team_sides in (("Home", sides[1::2]), ("Away", sides[0::2])):
        for _, out, along, line_distance, half in team_sides:
            wall, size = line_distance + distance + depth * rows - .06, f["banner"]
            for fraction in f["banners"]:  # banners hang on the wall above the last row
                model.part(team + "FlagEmblem", "flag_emblem", out * wall + along * fraction * half + UP * (first + height * rows + 2.3))
                model.quad([-along * size / 2 - UP * size, along * size / 2 - UP * size, along * size / 2, -along * size / 2], -out)
        for _, out, along, line_distance, half in team_sides:
            _, depth0, height0, distance0, first0 = tiers_of(model)[0]
            for number, (fraction, row) in enumerate(f["waved"]):
                position = out * (line_distance + distance0 + depth0 * (row + .4)) + along * fraction * half + UP * (first0 + height0 * row + .3)
                model.part("flag_pole", "post", position)
                model.quad([along * -.025, along * .025, along * .025 + UP * 2.3, along * -.025 + UP * 2.3], -out)
                strip_width, tall, top = f["size"][0] / 4, f["size"][1], 2.25
                waves = [0, .16, -.05, .12, .02]  # the folds of the cloth
                for name, material, part, low, up, push in ((team + "FlagCloth", "flag_cloth", range(4), 0, 1, 0),
                                                            (team + "FlagEmblem", "flag_emblem", (1, 2), .10, .90, .015)):
                    model.part(name, material, position)
                    for i in part:
                        spots = [along * strip_width * (i + k) + out * (-waves[i + k] - push) + UP * (top - .1 * (i + k) / 4) for k in (0, 1)]
                        u = (0, .5, 1) if len(part) == 2 else (0, .25, .5, .75, 1)
                        j = i - part[0]
                        model.quad([spots[0] - UP * tall * up, spots[1] - UP * tall * up, spots[1] - UP * tall * low, spots[0] - UP * tall * low], -out,
                                   ((u[j], 1), (u[j + 1], 1), (u[j + 1], 0), (u[j], 0)))


def masts(model):
    m, p = model.settings["masts"], model.settings["pitch"]
    width, height = m["panel"]
    corners = [(sx * (p["half width"] + m["distance"]), sz * (p["half length"] + m["distance"])) for sx in (-1, 1) for sz in (-1, 1)]
    ring = m.get("ring")
    model.part("masts", "mast")
    for x, z in corners:
        inwards = -np.array([x, 0, z]) / np.hypot(x, z)
        across, middle = np.cross(UP, inwards), np.array([x, m["height"], z]) + inwards * .4
        if ring:  # two legs that meet below a ring of lamps
            for side in (-1, 1):
                foot, head = np.array([x, 0, z]) + across * side * m["legs"], np.array([x, m["height"], z]) + across * side * .3
                model.quad([foot - across * .45, foot + across * .45, head + across * .22, head - across * .22], inwards)
            turn = np.linspace(0, 2 * np.pi, ring + 1)
            spots = [across * np.sin(t) + UP * np.cos(t) for t in turn]
            for a, b in zip(spots, spots[1:]):
                model.quad([middle + a * height * .62, middle + a * height * 1.3, middle + b * height * 1.3, middle + b * height * .62], inwards)
        else:
            model.box([x - .3, 0, z - .3], [x + .3, m["height"], z + .3])
            model.quad([middle + across * a * width / 2 + UP * b * height / 2 for a, b in ((-1, -1), (1, -1), (1, 1), (-1, 1))], inwards)
    model.part("LightEffect", "lamp")
    for x, z in corners:
        inwards = -np.array([x, 0, z]) / np.hypot(x, z)
        across, middle = np.cross(UP, inwards), np.array([x, m["height"], z]) + inwards * .45
        spots = [(np.sin(t) * height * .96, np.cos(t) * height * .96) for t in np.linspace(0, 2 * np.pi, ring + 1)[:-1]] if ring else [
            ((column - 1.5) * width / 4, (row - .5) * height / 2) for column in range(4) for row in range(2)]
        for a, b in spots:
            turn = np.radians([[45, 135, 225, 315], [0, 90, 180, 270]])
            for square in turn:  # two rotated squares look like a round lamp
                model.quad([middle + across * a + UP * b + (across * np.cos(t) + UP * np.sin(t)) * height * .19 for t in square], inwards)


def goal(model):
    """Adds the goal. The goal line is at the origin, and the net extends towards +z."""
    g = model.settings["goal"]
    x, y, depth, post = g["width"] / 2, g["height"], g["depth"], g["post"]
    model.part("frame", "post")
    for side in (-1, 1):
        model.box([side * (x + post) - post, 0, -post], [side * (x + post) + post, y + 2 * post, post])
    model.box([-x, y, -post], [x, y + 2 * post, post])
    model.part("net", "net")
    columns, rows, side_columns = g["net"]
    mesh = 0.125  # size of a square of the net in metres; the texture shows one square and is repeated

    def add_net_side(at, n, m, facing, width, height):
        for i in range(n):
            for j in range(m):
                spots = [(i / n, j / m), ((i + 1) / n, j / m), ((i + 1) / n, (j + 1) / m), (i / n, (j + 1) / m)]
                for side in (facing, -facing):  # both sides are visible, because some cameras are behind the goal
                    model.quad([at(s, t) for s, t in spots], side, [(s * width / mesh, t * height / mesh) for s, t in spots])

    back = depth * .55  # the net is less deep at the top than at the ground
    add_net_side(lambda s, t: [x * (2 * s - 1), y * t, depth + (back - depth) * t], columns, rows, np.array([0, 0, -1]), 2 * x, y)
    add_net_side(lambda s, t: [x * (2 * s - 1), y + post, back * t], columns, 2, -UP, 2 * x, back)
    for side in (-1, 1):
        add_net_side(lambda s, t: [side * (x + post), y * t, s * (depth + (back - depth) * t)], side_columns, rows, np.array([-side, 0, 0]), depth, y)


def ball(model):
    """Adds the ball: white with twelve dark spots, and a radius of 0.138 metres."""
    golden, spots = (1 + 5 ** .5) / 2, []
    for a in (-1, 1):
        for b in (-golden, golden):
            spots += [(0, a, b), (a, b, 0), (b, 0, a)]
    spots = np.array(spots) / np.hypot(1, golden)
    are_neighbours = lambda a, b: np.linalg.norm(spots[a] - spots[b]) < 1.06
    white, dark = [], []
    for a in range(12):
        for b in range(a):
            for c in range(b):
                if are_neighbours(a, b) and are_neighbours(b, c) and are_neighbours(a, c):
                    three = spots[[a, b, c]]
                    for i in range(3):
                        p, q, r = three[i], three[i - 1], three[i - 2]
                        one, two, middle = p * .66 + q * .34, p * .66 + r * .34, (p + q + r) / 3
                        dark.append([p, one, (one + two) / 2, two])
                        white.append([one, (p + q) / 2, middle, (one + two) / 2])
                        white.append([two, (p + r) / 2, middle, (one + two) / 2])
    for name, quads in (("white", white), ("dark", dark)):
        model.part(name, "ball_" + name)
        for corners in quads:
            corners = np.array(corners) / np.linalg.norm(corners, axis=1)[:, None] * .138
            model.quad(corners, corners.mean(0))


def with_overrides(settings, overrides):
    return settings | {key: with_overrides(settings.get(key, {}), value) if isinstance(value, dict) else value for key, value in overrides.items()}


def main():
    out = Path(sys.argv[1])
    out.mkdir(parents=True, exist_ok=True)
    settings = json.loads((HERE / "stadium.json").read_text())
    for name, overrides in settings["stadiums"].items():
        model = Model({key: value for key, value in with_overrides(settings, overrides).items() if value})
        for make in (pitch, boards_and_stands, masts) + ((flags,) if "flags" in model.settings else ()):
            make(model)
        model.write(out / f"{name}.glb", "LightMap")
    for name, make in (("goal", goal), ("ball", ball)):
        model = Model(settings)
        make(model)
        model.write(out / f"{name}.glb")


if __name__ == "__main__":
    main()
