#!/usr/bin/env python3
"""Builds the models stadium00.glb, stadium01.glb, stadium02.glb, goal.glb and ball.glb from stadium.json:

    build_stadium.py OUT_FOLDER

The client finds the parts of a stadium by the names of their nodes, which are children of the node "LightMap". The files in
content/Match/Stadium define the materials.
"""
import json
import sys
from pathlib import Path
from typing import NamedTuple

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent.parent / "figures"))
from build_figures import FLOAT, INDEX_BUFFER, INT, VERTEX_BUFFER, Glb  # noqa: E402

HERE = Path(__file__).resolve().parent
UP = np.array([0, 1, 0])


class Model:
    """A model that consists of named parts. Each part has one material and a list of quads (positions 4x3, texture coordinates
    4x2)."""

    def __init__(self, settings):
        self.settings = settings
        self.parts = []  # name, material, quads and position of each part

    def start_part(self, name, material, position=None):
        """Starts a new part, or continues an existing one with the same name. All further quads are added to it. Animated parts have a
        position, to which their vertices are relative, and are never continued."""
        for part_name, _, quads, part_position in self.parts:
            if part_name == name and part_position is None and position is None:
                self.quads = quads
                return
        self.quads = []
        self.parts.append((name, material, self.quads, position))

    def add_quad(self, corners, facing, uv=((0, 1), (1, 1), (1, 0), (0, 0))):
        """Adds a quad whose front faces the direction `facing`."""
        corners, uv = np.array(corners, float), np.array(uv, float)
        faces_away = np.cross(corners[2] - corners[0], corners[3] - corners[1]) @ facing < 0
        if faces_away:
            corners, uv = corners[::-1], uv[::-1]
        self.quads.append((corners, uv))

    def add_floor(self, x0, x1, z0, z1, y=0.0):
        self.add_quad([[x0, y, z0], [x1, y, z0], [x1, y, z1], [x0, y, z1]], UP)

    def add_wall(self, left, right, height, facing, uv=((0, 1), (1, 1), (1, 0), (0, 0))):
        """Adds an upright rectangle above the line from `left` to `right`."""
        self.add_quad([left, right, right + UP * height, left + UP * height], facing, uv)

    def add_box(self, low, high):
        """Adds a box between two opposite corners: `low` has the smaller coordinates, `high` the larger ones."""
        low, high = np.array(low, float), np.array(high, float)
        for axis in range(3):
            a, b = (axis + 1) % 3, (axis + 2) % 3
            for side, facing in ((low, -1), (high, 1)):
                corners = []
                for corner_a, corner_b in ((low, low), (high, low), (high, high), (low, high)):
                    corner = side.copy()
                    corner[a], corner[b] = corner_a[a], corner_b[b]
                    corners.append(corner)
                self.add_quad(corners, np.eye(3)[axis] * facing)

    def write(self, path, root=None):
        """Writes the model as a glTF file. If `root` is specified, the nodes of all parts are children of a node with this name."""
        glb = Glb()
        if root:
            glb.doc["nodes"].append({"name": root, "children": []})
            glb.doc["scenes"][0]["nodes"].append(0)
        nodes = glb.doc["nodes"][0]["children"] if root else glb.doc["scenes"][0]["nodes"]
        for name, material, quads, position in self.parts:
            self.add_mesh(glb, name, material, quads)
            node = {"name": name, "mesh": len(glb.doc["meshes"]) - 1}
            if position is not None:
                node["translation"] = (np.array(position, float) * [-1, 1, 1]).tolist()
            glb.doc["nodes"].append(node)
            nodes.append(len(glb.doc["nodes"]) - 1)
        glb.write(path)

    def add_mesh(self, glb, name, material, quads):
        corners = np.array([corners for corners, _ in quads]) * [-1, 1, 1]
        uv = np.array([uv for _, uv in quads])
        normals = -np.cross(corners[:, 2] - corners[:, 0], corners[:, 3] - corners[:, 1])
        normals /= np.linalg.norm(normals, axis=1, keepdims=True) + 1e-12
        index = (np.arange(len(quads))[:, None] * 4 + [0, 2, 1, 0, 3, 2]).ravel()
        glb.doc["meshes"].append({"name": name, "primitives": [{"attributes": {
            "POSITION": glb.add_accessor(corners.reshape(-1, 3).astype("f4"), "VEC3", FLOAT, VERTEX_BUFFER, bounds=True),
            "NORMAL": glb.add_accessor(np.repeat(normals, 4, 0).astype("f4"), "VEC3", FLOAT, VERTEX_BUFFER),
            "TEXCOORD_0": glb.add_accessor(uv.reshape(-1, 2).astype("f4"), "VEC2", FLOAT, VERTEX_BUFFER)},
            "indices": glb.add_accessor(index.astype("u4"), "SCALAR", INT, INDEX_BUFFER),
            "material": len(glb.doc["materials"])}]})

        colour = self.settings["colours"].get(material, "FFFFFF")
        linear = [(int(colour[i:i + 2], 16) / 255) ** 2.2 for i in (0, 2, 4)]
        glb.doc["materials"].append({"name": "mt_" + material, "pbrMetallicRoughness": {
            "baseColorFactor": [*linear, 1], "metallicFactor": 0}})


class Side(NamedTuple):
    """A side of the pitch."""
    boards: str  # size of its advertising boards: "Large" or "Middle"
    out: np.ndarray  # outward direction
    along: np.ndarray  # direction from left to right when looking outwards
    line_distance: float  # distance of the touchline or goal line from the centre
    half_length: float  # half the length of this line


def sides_of(model):
    x, z = model.settings["pitch"]["half width"], model.settings["pitch"]["half length"]
    return [Side("Large", np.array([1, 0, 0]), np.array([0, 0, -1]), x, z),
            Side("Large", np.array([-1, 0, 0]), np.array([0, 0, 1]), x, z),
            Side("Middle", np.array([0, 0, 1]), np.array([1, 0, 0]), z, x),
            Side("Middle", np.array([0, 0, -1]), np.array([-1, 0, 0]), z, x)]


class Tier(NamedTuple):
    """A tier of the stands."""
    rows: int
    depth: float  # of a step
    height: float  # of a step
    distance: float  # of the first row from the line
    first: float  # height of the first row


def tiers_of(model):
    stands = model.settings["stands"]
    if "tiers" in stands:
        return [Tier(*tier) for tier in stands["tiers"]]
    return [Tier(stands["rows"], *stands["step"], stands["distance"], stands["first"])]


def teams_of(sides):
    """Returns the sides of the home fans, who are on the left side and behind one goal, and those of the away fans."""
    return ("Home", sides[1::2]), ("Away", sides[0::2])


# Pitch

def add_grass(model):
    pitch = model.settings["pitch"]
    x, z, stripes = pitch["half width"], pitch["half length"], pitch["stripes"]
    apron = tiers_of(model)[0].distance + .1  # reaches below the stands
    model.start_part("apron", "apron")
    model.add_floor(-x - apron, x + apron, -z - apron, z + apron, -0.02)

    margin = 1.2  # the grass extends beyond the lines
    edges = np.linspace(-z, z, stripes + 1)
    for shade, first_stripe in (("grass", 0), ("grass_dark", 1)):
        model.start_part(shade, shade)
        for i in range(first_stripe, stripes, 2):
            is_first, is_last = i == 0, i + 1 == stripes
            model.add_floor(-x - margin, x + margin, edges[i] - (margin if is_first else 0), edges[i + 1] + (margin if is_last else 0))


def add_wear(model):
    """Adds the worn grass in front of the goals."""
    pitch = model.settings["pitch"]
    model.start_part("worn_grass", "grass_worn")
    outline = [1, .84, 1.08, .9, 1.12, .86, 1.02, .8, 1.06, .92, 1.1, .82]  # relative distances from the middle
    turns = np.linspace(0, 2 * np.pi, len(outline) + 1)[:-1]

    for side in (-1, 1):
        middle = np.array([0, 0.005, side * (pitch["half length"] - 1.6)])
        edge = [middle + np.array([np.sin(turn) * 2.9, 0, np.cos(turn) * 1.3]) * distance for turn, distance in zip(turns, outline)]
        for i in range(0, len(edge), 2):
            model.add_quad([middle, edge[i - 2], edge[i - 1], edge[i]], UP)


def add_lines(model):
    """Adds the lines. The texture of a line is three times as wide as the line and has transparent edges, so that lines don't fall
    apart into dots in the distance."""
    pitch = model.settings["pitch"]
    x, z, width = pitch["half width"], pitch["half length"], pitch["line"]
    model.start_part("lines", "line")

    def add_line(x0, x1, z0, z1):
        start, end = np.array([x0, 0.01, z0]), np.array([x1, 0.01, z1])
        along = (end - start) / np.linalg.norm(end - start) * width
        across = np.cross(UP, along) * 1.5
        start, end = start - along / 2, end + along / 2
        model.add_quad([start - across, end - across, end + across, start + across], UP, ((.5, 0), (.5, 0), (.5, 1), (.5, 1)))

    def add_ring(centre_x, centre_z, inner, outer, start, end, steps):
        """Adds a part of a ring. `inner` and `outer` are the radius and the texture coordinate of its edges."""
        centre = np.array([centre_x, 0.01, centre_z])
        uv = ((.5, inner[1]), (.5, inner[1]), (.5, outer[1]), (.5, outer[1]))
        angles = np.radians(np.linspace(start, end, steps + 1))
        directions = np.column_stack([np.sin(angles), np.zeros(len(angles)), np.cos(angles)])
        for a, b in zip(directions, directions[1:]):
            model.add_quad([centre + inner[0] * a, centre + inner[0] * b, centre + outer[0] * b, centre + outer[0] * a], UP, uv)

    def add_arc(centre_x, centre_z, radius, start, end, steps):
        add_ring(centre_x, centre_z, (radius - width * 1.5, 0), (radius + width * 1.5, 1), start, end, steps)

    def add_spot(z):
        add_ring(0, z, (0, .5), (.6, 1), 0, 360, 12)

    def add_box(side, half_width, depth):
        front = side * (z - depth)
        add_line(-half_width, half_width, front, front)
        for edge in (-half_width, half_width):
            add_line(edge, edge, *sorted((side * z, front)))

    for side in (-1, 1):
        add_line(side * x, side * x, -z, z)
        add_line(-x, x, side * z, side * z)
        add_box(side, *pitch["box"])
        add_box(side, *pitch["goal area"])

        spot = side * (z - pitch["spot"])
        add_spot(spot)
        half_angle = np.degrees(np.arccos((pitch["box"][1] - pitch["spot"]) / pitch["circle"]))  # of the part outside the penalty area
        towards_centre = 180 if side > 0 else 0
        add_arc(0, spot, pitch["circle"], towards_centre - half_angle, towards_centre + half_angle, 24)

        for edge in (-1, 1):
            start = {(1, 1): 180, (1, -1): 270, (-1, -1): 0, (-1, 1): 90}[edge, side]
            add_arc(edge * x, side * z, 0.7, start, start + 90, 8)
    add_line(-x, x, 0, 0)
    add_arc(0, 0, pitch["circle"], 0, 360, 96)
    add_spot(0)


# Stands

def add_boards(model):
    boards = model.settings["boards"]
    gap = boards["length"] / 2 ** .5  # distance between the last board of a side and the corner
    for size, repeat in (("Large", 3), ("Middle", 2)):  # number of boards on a texture
        model.start_part("Advertisement" + size, "boards")
        for side in sides_of(model):
            if side.boards == size:
                add_board_row(model, side, side.half_length + boards["distance"] - gap, repeat)

    model.start_part("AdvertisementSmall", "boards")  # one board diagonally across each corner
    x, z = (model.settings["pitch"][half] + boards["distance"] for half in ("half width", "half length"))
    for sx, sz in ((1, 1), (1, -1), (-1, -1), (-1, 1)):
        ends = [np.array([sx * (x - gap), 0, sz * z]), np.array([sx * x, 0, sz * (z - gap)])]
        left, right = ends if sx * sz > 0 else ends[::-1]
        model.add_wall(left, right, boards["height"], np.array([-sx, 0, -sz]))


def add_board_row(model, side, half_length, repeat):
    """Adds a row of boards. Each of them shows one of `repeat` parts of the texture."""
    boards = model.settings["boards"]
    count = repeat * round(2 * half_length / boards["length"] / repeat)
    ends = np.linspace(-half_length, half_length, count + 1)
    foot = side.out * (side.line_distance + boards["distance"])
    for i in range(count):
        is_at_tunnel = side.out[0] < 0 and i == count // 2 and "tunnel" in model.settings
        if not is_at_tunnel:
            u = i % repeat / repeat
            model.add_wall(foot + side.along * ends[i], foot + side.along * ends[i + 1], boards["height"], -side.out,
                           ((u, 1), (u + 1 / repeat, 1), (u + 1 / repeat, 0), (u, 0)))


def add_stands(model):
    model.start_part("stands", "concrete")
    for side in sides_of(model):
        for tier in tiers_of(model):
            # The steps are lower than the audience, which would otherwise stand inside them.
            line = side.out * (side.line_distance + tier.distance)
            foot = line + UP * (tier.first - .35)
            top = foot + side.out * tier.depth * tier.rows + UP * tier.height * tier.rows
            across = side.along * (side.half_length + tier.distance + 2)
            across_top = side.along * (side.half_length + tier.distance + 2 + tier.depth * tier.rows)
            model.add_quad([foot - across, foot + across, top + across_top, top - across_top], UP - side.out)
            model.add_quad([line - across, line + across, foot + across, foot - across], -side.out)
        model.add_wall(top - across_top, top + across_top, 2.2, -side.out)


def add_audience(model):
    """Adds the audience. Every fourth row belongs to the same group, which moves together."""
    for team, sides in teams_of(sides_of(model)):
        for group in range(4):
            model.start_part(f"{team}Audience{group + 1}", "crowd")
            add_spectators(model, sides, group, texture_top=0, lift=0)
            model.start_part(f"{team}AudienceCloth{group + 1}", "crowd_cloth")
            add_spectators(model, sides, group, texture_top=.5, lift=.02)


def add_spectators(model, sides, group, texture_top, lift):
    """Adds the rows of one group. `texture_top` is the upper edge of its texture, `lift` the distance from the other texture of the
    same spectators."""
    person, tunnel = model.settings["stands"]["person"], model.settings.get("tunnel")
    for side in sides:
        for number, tier in enumerate(tiers_of(model)):
            for row in range((group - number) % 4, tier.rows, 4):
                foot = side.out * (side.line_distance + tier.distance + tier.depth * (row + .5) - lift) \
                    + UP * (tier.first + tier.height * row - .1)
                half_width = side.half_length + tier.distance + tier.depth * row
                sections = [(-half_width, half_width)]
                is_beside_tunnel = tunnel and side.out[0] < 0 and number == 0 and tier.first + tier.height * row < tunnel["height"] + .4
                if is_beside_tunnel:
                    edge = tunnel["width"] / 2 + .3
                    sections = [(-half_width, -edge), (edge, half_width)]
                offset = row * row * 3 + row % 2 / 2  # in people; seats are staggered, and rows differ
                for start, end in sections:
                    left_u, right_u = ((offset + (x + half_width) / person) / 16 for x in (start, end))
                    top, bottom = texture_top + .016, texture_top + .484  # keeps a distance from the other half of the texture
                    model.add_wall(foot + side.along * start, foot + side.along * end, person * 1.25, -side.out,
                                   ((left_u, bottom), (right_u, bottom), (right_u, top), (left_u, top)))


def add_tunnel(model):
    """Adds the players' tunnel at the left touchline."""
    tunnel = model.settings["tunnel"]
    line = -model.settings["pitch"]["half width"]
    front = line - model.settings["stands"]["distance"] + .02
    roof_edge = line - model.settings["boards"]["distance"] - .1
    half_width, height = tunnel["width"] / 2, tunnel["height"]
    towards_pitch = np.array([1, 0, 0])

    def add_wall(x, half_width, height):
        model.add_quad([[x, 0, -half_width], [x, 0, half_width], [x, height, half_width], [x, height, -half_width]], towards_pitch)

    model.start_part("tunnel", "tunnel")  # its inside is dark, with a light at the end
    add_wall(front, half_width, height)
    for name, fraction, x in (("tunnel_light", .62, front + .01), ("tunnel_lamp", .34, front + .02)):
        model.start_part(name, name)
        add_wall(x, half_width * fraction, height * (fraction + .12))

    model.start_part("canopy", "canopy")
    for z in (-half_width - .12, half_width):
        model.add_box([front, 0, z], [roof_edge, height, z + .12])
    model.add_box([front, height, -half_width - .12], [roof_edge + .3, height + .16, half_width + .12])
    model.start_part("team_lights", "team_light")
    x, z = roof_edge + .31, half_width + .12
    model.add_quad([[x, height, -z], [x, height, z], [x, height + .16, z], [x, height + .16, -z]], towards_pitch)


def add_benches(model):
    """Adds the benches of both clubs at the left touchline."""
    benches = model.settings["benches"]
    back = -model.settings["pitch"]["half width"] - model.settings["boards"]["distance"] + .25
    seat = benches["seat"]
    for side in (-1, 1):
        start, end = sorted((side * benches["from"], side * (benches["from"] + benches["length"])))
        model.start_part("bench", "bench")
        model.add_box([back + .12, seat, start], [back + .18, seat + .55, end])
        model.start_part("bench_seat", "bench_seat")
        model.add_box([back + .18, seat - .07, start], [back + .62, seat, end])
        model.start_part("bench_roof", "bench_roof")
        for z in np.linspace(start + .2, end - .2, 4):
            model.add_box([back + .3, 0, z - .04], [back + .5, seat - .07, z + .04])

        model.start_part("bench_roof", "bench_roof")  # a curved roof that consists of three surfaces
        left, right = start - .2, end + .2
        shell = [[back - .02, 0], [back - .02, 1.55], [back + .22, 1.95], [back + .95, 2.12]]
        for (x0, y0), (x1, y1) in zip(shell, shell[1:]):
            for facing in (1, -1):
                model.add_quad([[x0, y0, left], [x0, y0, right], [x1, y1, right], [x1, y1, left]], facing * np.array([y1 - y0, x0 - x1, 0]))
        model.start_part("team_lights", "team_light")
        x = back + .955
        model.add_quad([[x, 2.03, left], [x, 2.03, right], [x, 2.13, right], [x, 2.13, left]], np.array([1, 0, 0]))


def add_corner_flags(model):
    pitch = model.settings["pitch"]
    corners = [(sx, sx * pitch["half width"], sz * pitch["half length"]) for sx in (-1, 1) for sz in (-1, 1)]
    model.start_part("corner_poles", "post")
    for _, x, z in corners:
        model.add_box([x - .025, 0, z - .025], [x + .025, 1.5, z + .025])
    model.start_part("corner_flags", "corner_flag")
    for side, x, z in corners:
        for facing in (1, -1):
            model.add_quad([[x, 1.12, z], [x, 1.48, z], [x - side * .26, 1.38, z + .05], [x - side * .46, 1.30, z - .02]],
                           np.array([0, 0, facing]))


class RoofSide(NamedTuple):
    """The roof above one side of the pitch. Its inner edge is above the stands, its outer edge at their back."""
    side: Side
    inner: np.ndarray  # middle of the inner edge
    outer: np.ndarray  # middle of the outer edge
    inner_half: float  # half the length of the inner edge
    outer_half: float  # half the length of the outer edge


def roof_side_above(model, side):
    roof, tier = model.settings["roof"], tiers_of(model)[-1]
    first_row, depth = side.line_distance + tier.distance, tier.depth * tier.rows
    top = tier.first + tier.height * tier.rows + 1.8
    half_length = side.half_length + tier.distance + 2
    uncovered = 1 - roof["cover"]  # fraction of the stands in front of the roof
    return RoofSide(side, inner=side.out * (first_row + depth * uncovered) + UP * (top + roof["rise"]),
                    outer=side.out * (first_row + depth + 1) + UP * top,
                    inner_half=half_length + depth * uncovered, outer_half=half_length + depth)


def add_roof(model):
    """Adds a roof above the upper rows, with an illuminated edge. With "open ends", the stands behind the goals have none."""
    has_open_ends = model.settings["roof"].get("open ends")
    roof_sides = [roof_side_above(model, side) for side in sides_of(model) if not (has_open_ends and side.out[2])]
    model.start_part("roof", "roof")
    for side, inner, outer, inner_half, outer_half in roof_sides:
        for facing in (-UP, UP):
            model.add_quad([inner - side.along * inner_half, inner + side.along * inner_half,
                            outer + side.along * outer_half, outer - side.along * outer_half], facing)

    add_beams(model, roof_sides)
    if "cables" in model.settings["roof"]:
        add_cables(model, roof_sides)
    model.start_part("roof_edge", "roof_light")
    for side, inner, _, inner_half, _ in roof_sides:
        model.add_wall(inner - side.along * inner_half, inner + side.along * inner_half, .18, -side.out)


def add_beams(model, roof_sides):
    """Adds the beams below the roof."""
    model.start_part("canopy", "canopy")
    for side, inner, outer, inner_half, outer_half in roof_sides:
        count = round(2 * inner_half / model.settings["roof"]["beams"])
        for fraction in np.linspace(-1, 1, count + 1):
            low, high = (edge + side.along * half * fraction - UP * .05 for edge, half in ((outer, outer_half), (inner, inner_half)))
            half_width = side.along * .16
            model.add_quad([low - half_width, low + half_width, high + half_width, high - half_width], -UP)


def add_cables(model, roof_sides):
    """Adds the cables from the masts to the edge of the roof."""
    model.start_part("cables", "cable")
    masts, pitch = model.settings["masts"], model.settings["pitch"]
    pitch_corner = [pitch["half width"], 0, pitch["half length"]]
    for side, inner, _, inner_half, _ in roof_sides:
        for direction in (-1, 1):
            mast = side.out * (masts["distance"] + abs(side.out @ pitch_corner)) \
                + side.along * direction * (masts["distance"] + abs(side.along @ pitch_corner))
            head = mast + UP * (masts["height"] - 3)
            for fraction in model.settings["roof"]["cables"]:
                end = inner + side.along * direction * inner_half * fraction
                across = np.cross(head - end, side.out)
                across *= .07 / np.linalg.norm(across)
                model.add_quad([end - across, end + across, head + across, head - across], -side.out)


# Flags

def add_flags(model):
    """Adds banners with emblems along the walls, and waving flags. Each flag is a separate node that rotates around the foot of
    its pole."""
    for team, sides in teams_of(sides_of(model)):
        for side in sides:
            add_banners(model, team, side)
        for side in sides:
            for fraction, row in model.settings["flags"]["waved"]:
                add_flag(model, team, side, fraction, row)


def add_banners(model, team, side):
    """Adds banners on the wall above the last row."""
    flags, tier = model.settings["flags"], tiers_of(model)[-1]
    wall = side.line_distance + tier.distance + tier.depth * tier.rows - .06
    size = flags["banner"]
    for fraction in flags["banners"]:
        top = side.out * wall + side.along * fraction * side.half_length + UP * (tier.first + tier.height * tier.rows + 2.3)
        model.start_part(team + "FlagEmblem", "flag_emblem", top)
        left, right = -side.along * size / 2, side.along * size / 2
        model.add_quad([left - UP * size, right - UP * size, right, left], -side.out)


def add_flag(model, team, side, fraction, row):
    """Adds a flag that is waved in a row of the lowest tier."""
    tier = tiers_of(model)[0]
    out, along = side.out, side.along
    position = out * (side.line_distance + tier.distance + tier.depth * (row + .4)) \
        + along * fraction * side.half_length + UP * (tier.first + tier.height * row + .3)
    model.start_part("flag_pole", "post", position)
    model.add_wall(along * -.025, along * .025, 2.3, -out)

    strips = 4
    width, height = model.settings["flags"]["size"]
    waves = [0, .16, -.05, .12, .02]  # the folds of the cloth

    def top_edge(i, lift):
        """Returns the upper end of the line between two strips of the cloth."""
        return along * (width / strips) * i + out * (-waves[i] - lift) + UP * (2.25 - .1 * i / strips)

    def add_cloth(name, material, first, last, top, bottom, lift):
        model.start_part(name, material, position)
        count = last - first
        for i in range(first, last):
            left, right = top_edge(i, lift), top_edge(i + 1, lift)
            left_u, right_u = (i - first) / count, (i - first + 1) / count
            model.add_quad([left - UP * height * bottom, right - UP * height * bottom, right - UP * height * top, left - UP * height * top],
                           -out, ((left_u, 1), (right_u, 1), (right_u, 0), (left_u, 0)))

    add_cloth(team + "FlagCloth", "flag_cloth", 0, strips, top=0, bottom=1, lift=0)
    add_cloth(team + "FlagEmblem", "flag_emblem", 1, 3, top=.10, bottom=.90, lift=.015)


# Floodlights

def add_masts(model):
    masts, pitch = model.settings["masts"], model.settings["pitch"]
    width, height = masts["panel"]
    corner_x, corner_z = pitch["half width"] + masts["distance"], pitch["half length"] + masts["distance"]
    corners = [(sx * corner_x, sz * corner_z) for sx in (-1, 1) for sz in (-1, 1)]
    ring = masts.get("ring")  # number of lamps, if they form a ring instead of a rectangle
    if ring:
        turns = np.linspace(0, 2 * np.pi, ring + 1)[:-1]
        lamps = [(np.sin(t) * height * .96, np.cos(t) * height * .96) for t in turns]
    else:
        lamps = [((column - 1.5) * width / 4, (row - .5) * height / 2) for column in range(4) for row in range(2)]

    for x, z in corners:
        inwards = -np.array([x, 0, z]) / np.hypot(x, z)  # towards the centre of the pitch
        across = np.cross(UP, inwards)
        top = np.array([x, masts["height"], z])
        model.start_part("masts", "mast")
        middle = top + inwards * .4
        if ring:
            add_ring_mast(model, x, z, inwards, across, middle)
        else:
            model.add_box([x - .3, 0, z - .3], [x + .3, masts["height"], z + .3])
            panel = [middle + across * a * width / 2 + UP * b * height / 2 for a, b in ((-1, -1), (1, -1), (1, 1), (-1, 1))]
            model.add_quad(panel, inwards)

        model.start_part("LightEffect", "lamp")
        middle = top + inwards * .45
        for a, b in lamps:
            centre = middle + across * a + UP * b
            for square in np.radians([[45, 135, 225, 315], [0, 90, 180, 270]]):  # two rotated squares look like a round lamp
                model.add_quad([centre + (across * np.cos(t) + UP * np.sin(t)) * height * .19 for t in square], inwards)


def add_ring_mast(model, x, z, inwards, across, middle):
    """Adds a mast with two legs that meet below a ring of lamps."""
    masts = model.settings["masts"]
    for side in (-1, 1):
        foot = np.array([x, 0, z]) + across * side * masts["legs"]
        head = np.array([x, masts["height"], z]) + across * side * .3
        model.add_quad([foot - across * .45, foot + across * .45, head + across * .22, head - across * .22], inwards)

    height = masts["panel"][1]
    turns = np.linspace(0, 2 * np.pi, masts["ring"] + 1)
    spokes = [across * np.sin(t) + UP * np.cos(t) for t in turns]
    for a, b in zip(spokes, spokes[1:]):
        model.add_quad([middle + a * height * .62, middle + a * height * 1.3,
                        middle + b * height * 1.3, middle + b * height * .62], inwards)


# Surroundings

def add_town(model):
    """Adds the town behind the stands: the outlines of houses, with some lit windows."""
    town = model.settings["town"]
    random = np.random.default_rng(7)  # always builds the same town

    def add_wall(part, start, end, bottom, top, distance):
        """Adds a wall between two directions, which are angles in degrees."""
        left, right = (np.array([np.sin(turn), 0, np.cos(turn)]) * distance for turn in np.radians([start, end]))
        model.start_part(part, part)
        model.add_wall(left + UP * bottom, right + UP * bottom, top - bottom, -left - right)
        return left + UP * top, right + UP * top

    start = 0
    while start < 360:
        end = start + random.uniform(3, 7)
        height = random.uniform(*town["height"])
        left, right = add_wall("town", start, end, 0, height, town["distance"])
        has_gable = random.random() < .4
        if has_gable:
            ridge = (left + right) / 2 + UP * 3
            model.add_quad([left, right, ridge, ridge], -left - right)

        for floor in np.arange(height - 2.5, height - 11, -2.8):
            for window in np.arange(start + .6, end - .8, .9):
                if random.random() < town["lit"]:
                    add_wall("town_window", window, window + .35, floor, floor + 1.2, town["distance"] - .5)
        start = end


def add_sky(model):
    """Adds the glow of the floodlights in the night sky, in bands that get darker upwards. The rest of the sky is the camera's
    background."""
    sky = model.settings["sky"]
    bottom = 0
    turns = np.linspace(0, 2 * np.pi, 33)
    circle = np.column_stack([np.sin(turns), np.zeros(len(turns)), np.cos(turns)]) * sky["distance"]
    for number, top in enumerate(sky["bands"], 1):
        model.start_part(f"sky{number}", f"sky{number}")
        for a, b in zip(circle, circle[1:]):
            model.add_quad([a + UP * bottom, b + UP * bottom, b + UP * top, a + UP * top], -a - b)
        bottom = top


# Goal and ball

def add_goal(model):
    """Adds the goal. The goal line is at the origin, and the net extends towards +z."""
    goal = model.settings["goal"]
    x, y, depth, post = goal["width"] / 2, goal["height"], goal["depth"], goal["post"]
    model.start_part("frame", "post")
    for side in (-1, 1):
        model.add_box([side * (x + post) - post, 0, -post], [side * (x + post) + post, y + 2 * post, post])
    model.add_box([-x, y, -post], [x, y + 2 * post, post])

    model.start_part("net", "net")
    columns, rows, side_columns = goal["net"]
    top_depth = depth * .55  # the net is less deep at the top than at the ground

    def depth_at(t):
        return depth + (top_depth - depth) * t

    add_net_side(model, lambda s, t: [x * (2 * s - 1), y * t, depth_at(t)], columns, rows, np.array([0, 0, -1]), 2 * x, y)
    add_net_side(model, lambda s, t: [x * (2 * s - 1), y + post, top_depth * t], columns, 2, -UP, 2 * x, top_depth)
    for side in (-1, 1):
        add_net_side(model, lambda s, t: [side * (x + post), y * t, s * depth_at(t)], side_columns, rows, np.array([-side, 0, 0]), depth, y)


def add_net_side(model, position_at, columns, rows, facing, width, height):
    """Adds a side of the net. `position_at` returns the position of a point whose coordinates range from 0 to 1."""
    mesh = 0.125  # size of a square of the net in metres; the texture shows one square and is repeated
    for i in range(columns):
        for j in range(rows):
            left, right, bottom, top = i / columns, (i + 1) / columns, j / rows, (j + 1) / rows
            spots = [(left, bottom), (right, bottom), (right, top), (left, top)]
            for direction in (facing, -facing):  # both sides are visible, because some cameras are behind the goal
                model.add_quad([position_at(s, t) for s, t in spots], direction, [(s * width / mesh, t * height / mesh) for s, t in spots])


def add_ball(model):
    """Adds the ball: white with twelve dark spots, and a radius of 0.138 metres. The spots are the corners of an icosahedron."""
    golden = (1 + 5 ** .5) / 2
    spots = []
    for a in (-1, 1):
        for b in (-golden, golden):
            spots += [(0, a, b), (a, b, 0), (b, 0, a)]
    spots = np.array(spots) / np.hypot(1, golden)

    def are_neighbours(a, b):
        return np.linalg.norm(spots[a] - spots[b]) < 1.06

    white, dark = [], []
    for a, b, c in ((a, b, c) for a in range(12) for b in range(a) for c in range(b)):
        if not (are_neighbours(a, b) and are_neighbours(b, c) and are_neighbours(a, c)):
            continue
        triangle = spots[[a, b, c]]
        for i in range(3):  # around each corner, the triangle has a piece of a dark spot
            p, q, r = triangle[i], triangle[i - 1], triangle[i - 2]
            one, two, middle = p * .66 + q * .34, p * .66 + r * .34, (p + q + r) / 3
            dark.append([p, one, (one + two) / 2, two])
            white.append([one, (p + q) / 2, middle, (one + two) / 2])
            white.append([two, (p + r) / 2, middle, (one + two) / 2])

    for name, quads in (("white", white), ("dark", dark)):
        model.start_part(name, "ball_" + name)
        for corners in quads:
            corners = np.array(corners) / np.linalg.norm(corners, axis=1)[:, None] * .138
            model.add_quad(corners, corners.mean(0))


def with_overrides(settings, overrides):
    """Returns the settings with some values replaced, also within nested objects."""
    result = dict(settings)
    for key, value in overrides.items():
        result[key] = with_overrides(settings.get(key, {}), value) if isinstance(value, dict) else value
    return result


def add_stadium(model):
    add_grass(model)
    add_wear(model)
    add_lines(model)
    add_boards(model)
    add_stands(model)
    add_audience(model)
    if "tunnel" in model.settings:
        add_tunnel(model)
        add_benches(model)
        add_corner_flags(model)
    if "roof" in model.settings:
        add_roof(model)
    add_masts(model)
    if "flags" in model.settings:
        add_flags(model)
    add_town(model)
    add_sky(model)  # last, because what is already hidden takes no time to draw


def main():
    out = Path(sys.argv[1])
    out.mkdir(parents=True, exist_ok=True)
    settings = json.loads((HERE / "stadium.json").read_text())
    for name, overrides in settings["stadiums"].items():
        model = Model({key: value for key, value in with_overrides(settings, overrides).items() if value})
        add_stadium(model)
        model.write(out / f"{name}.glb", "LightMap")
    for name, add_parts in (("goal", add_goal), ("ball", add_ball)):
        model = Model(settings)
        add_parts(model)
        model.write(out / f"{name}.glb")


if __name__ == "__main__":
    main()
