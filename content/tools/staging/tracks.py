"""Converts a scene to the track records that the client plays.

The client works in frames: the last update of a pattern and the first of the next one take place in the same frame, and a
motion has already advanced by one frame when it is first visible. Therefore all times below are those of frames, and
positions are those visible in them.
"""
import math

import numpy as np

from kit import HALF_LENGTH, HALF_WIDTH
from moving import BALL, BALL_HEIGHT, CELL, MOTIONS, SHOTS, Act, Go, Wait, difference, heading, rotated

RATE = 30
CUES = {"duel": "ParameterMatch", "kick-off": "KickOff", "goal": "Goal", "foul": "Foul", "change": "ChangeFootballer", "tactics": "Tactics",
        "partner": "CombinationSkillFootballer", "line": "CombinationCommentary", "player": "GachaFootballer", "item": "GachaItem"}
EFFECTS = {"burst": "GachaFlashEffect_01"}
OTHER_SIDE = {"Left": "Right", "Right": "Left"}
HEADERS = {"header", "header_stand", "header_dive"}
FAR = 12  # metres to a point that only sets a direction


def frame(time):
    return round(time * RATE)


def slot(name):
    side = "Offens" if name[0] == "A" else "Defense"
    return "Ball" if name == "ball" else f"{side}Footballer{name[1:] if name[1:] != 'K' else 'GK'}"


def numbers(values):
    return [round(float(v), 3) + 0.0 for v in values]


class Tracks:
    def __init__(self, scene):
        row, column = divmod(scene.cell, 10)
        self.scene, self.side = scene, -1 if scene.mirrored else 1
        self.cell = np.array([(column - 3) * CELL[0], 0, (3 - row) * CELL[1]])
        self.grid = row * 10 + 3 + (column - 3) * self.side
        self.end = frame(scene.end)
        self.flights, self.starts = [], {}  # ball patterns, and the number of the one that each touch starts
        self.fly()

    def here(self, place):
        """Converts a position from the pitch to the cell, and to the other wing if mirrored."""
        place = place if len(place) == 3 else np.array([place[0], 0, place[1]])
        return numbers((place - self.cell) * [self.side, 1, 1])

    def waypoints(self, places):
        return [{"Position": self.here(place)} for place in places]

    def yaw(self, degrees):
        return round(float(difference(0, degrees * self.side)), 1)

    def file(self, name):
        scene = self.scene
        outside = any((np.abs(man.where(t)[0]) > [HALF_WIDTH - .1, HALF_LENGTH - .1]).any() for man in scene.men.values() for t in np.arange(0, scene.end, .2))
        tracks = {"Camera": {"CameraScenePlaybackController": {"ThisCameraPatternControllers": [self.shot(shot) for shot in scene.shots]}}}
        if self.flights:
            tracks["Ball"] = {"BallScenePlaybackController": {"BallPatternControllers": self.flights}}
        for man in sorted(scene.men.values(), key=lambda man: man.name):
            tracks[slot(man.name)] = {"FootballerScenePlaybackController": {"FootballerPatternControllers": self.man(man)}}
        for number, (_, start, colour, place) in enumerate(scene.arms):
            tracks[slot(f"A{10 - number}")] = {"FootballerScenePlaybackController": {"FootballerPatternControllers": self.arm(start, colour, place)}}
        turns = {"UseSpecialSkillMirrorType": True} if scene.turns else {}
        light = ({"DarkSeconds": scene.dark} if scene.dark else {}) | ({"MastTimes": scene.masts} if scene.masts else {})
        return {"name": name, "use": "Match/HighlightScene",
                "MatchSceneData": {"GridID": self.grid, "FootballerDrawRangeEnabled": not outside} | turns | light,
                "set": tracks}

    # Camera

    def shot(self, shot):
        scene, start, end = self.scene, frame(shot["start"]), frame(shot["end"])
        during = lambda word: [(at - shot["start"], rest[0]) for _, at, kind, rest in scene.cues if kind == word and shot["start"] <= at < shot["end"]]
        seconds = round((end - start - .5) / RATE, 4)  # camera patterns last one frame longer than others
        pattern = {"UseCurrentPosition": False, "ThisStartingPosition": self.here(shot["eyes"][0]), "TimeInSeconds": seconds, "StartingFieldOfView": shot["lens"]}
        if np.linalg.norm(shot["eyes"][-1] - shot["eyes"][0]) > .01:
            pattern |= {"BasePathControllers": self.waypoints(shot["eyes"][1:]), "TweenEasingType": "Easeout" if shot["settles"] else "Linear"}
        if shot["closer"] != 1:
            pattern["CameraFoVControllers"] = [{"TargetFoV": round(shot["lens"] * shot["closer"], 1), "TimeInSeconds": seconds}]
        if shot["subject"]:
            pattern |= {"TargetTypeA": slot(shot["subject"]), "SelectBodyA": "Chest", "ThisTargetOffset": numbers(shot["aim"] * [self.side, 1, 1]),
                        "Weight": shot["weight"]}
        if isinstance(shot["second"], str):
            pattern |= {"TargetTypeB": slot(shot["second"]), "SelectBodyB": "Chest"}
        elif shot["second"] is not None:
            pattern["CameraTargetPathControllers"] = self.waypoints([shot["second"]])
        else:  # the camera doesn't turn without a target B
            pattern |= {"TargetTypeB": slot(shot["subject"]), "SelectBodyB": "Chest"}
        cues = [{"DelayTime": round(time, 2), "AnimationType": CUES[word]} for time, word in during("show")]
        if cues or scene.is_duel and shot is scene.shots[0]:  # even an empty list allows the duel to open
            pattern["UIAnimationDatas"] = cues
        sounds = [{"DelayTime": round(time - shot["start"], 2), "SoundType": sound} for time, sound in self.sounds() if shot["start"] <= time < shot["end"]]
        return pattern | ({"SoundDatas": sounds} if sounds else {})

    def sounds(self):
        """Returns the sounds that the scene lists, and those of the motions."""
        scene = self.scene
        told = [(at, rest[0]) for _, at, kind, rest in scene.cues if kind == "sound"]
        found = []
        shoots = any(mark.word in SHOTS for mark in scene.touches)
        if shoots and scene.is_duel and not any(sound == "Cheer" and at < .5 for at, sound in told):
            found.append((0, "CheerLoop"))
        for mark in scene.marks:
            if mark.motion is None or scene.dark:
                continue
            for at, sound in mark.motion.sounds:
                if mark.misses and sound not in ("Sliding",):
                    continue
                if mark.word in HEADERS:
                    sound = "Punching"
                elif mark.word in SHOTS and scene.is_special:
                    sound = "ShootStrong"
                found.append((mark.time - mark.motion.touch + at, sound))
        for man in scene.men.values():
            for part in man.parts:
                if isinstance(part, Go) and part.motion.has_ball:
                    found += [(at, "Dribble") for at in np.arange(max(part.start, 0) + .1, part.end - .3, part.motion.length * 2)]
        last = scene.touches[-1] if scene.touches else None
        scored = any(rest[0] == "goal" for _, _, kind, rest in scene.cues if kind == "show")
        if shoots and last and not scored and (last.who[0] == "D" or last.who == "ball" and abs(last.place[0]) > 3.2):
            found.append((last.time + .25, "Booing"))
        found = [(at, sound) for at, sound in found if 0 <= at < scene.end and not any(sound == word and abs(at - time) < .5 for time, word in told)]
        return sorted(told + found)

    # Ball

    def moment(self, mark):
        """Returns the frame of a touch. Motions trigger touches with events."""
        if mark.motion is None or not mark.touches:
            return frame(mark.time)
        start = mark.time - mark.motion.touch
        return frame(start) + math.ceil(mark.motion.touch * RATE - 1e-3) if start > 0 else math.ceil(mark.time * RATE - 1e-3)

    def fly(self):
        scene, touches = self.scene, self.scene.touches
        if touches and touches[0].time > 0 and not self.holder(0):  # the ball lies there until a footballer reaches it
            self.flights.append(self.lies(self.rests()))
        for mark, follows in zip(touches, touches[1:]):
            passes_on = mark.releases or mark.who == "ball" or follows.who == "ball"
            if not passes_on or mark.time >= scene.end or follows.time <= 0:
                continue
            begin, end = max(self.moment(mark), 0), self.moment(follows)
            times = np.linspace(max(mark.time, 0), follows.time, 7)
            shines = scene.dark or mark.word in SHOTS or mark.who == "ball" and mark.time < 0 and follows.who == "ball"
            flight = {"TimeInSeconds": round((end - begin) / RATE, 4), "IsBallEffect": bool(shines),
                      "BasePathControllers": self.waypoints(scene.flight(mark, follows, t) for t in times[1:])}
            if shines:
                flight |= {"IsBallEffectWaitSetting": True, "BallEffectWaitTime": 0}
                if scene.is_duel or scene.is_special:  # skills replace it with a trail of their own
                    flight["EffectDatas"] = [{"EffectName": "TrailEffectLv1"}]
            struck = [(frame(at) - begin, rest[0]) for _, at, kind, rest in scene.cues if kind == "effect" and begin <= frame(at) < end]
            if struck:
                flight["EffectDatas"] = [{"EffectName": EFFECTS[name], "TargetType": "Ball", "DelayTime": round(at / RATE, 2), "Time": .8} for at, name in struck]
            self.flights.append(flight)
            if mark.who != "ball" and mark.releases and mark.time > 0:
                self.starts[mark] = len(self.flights)
            elif begin == 0:  # already moving when the scene begins, or lying there
                rests = np.linalg.norm(scene.flight(mark, follows, times[-1]) - scene.flight(mark, follows, times[0])) < .05
                self.flights[-1:] = [self.lies(scene.flight(mark, follows, times[0]))] + ([] if rests else [flight])
                if not rests:
                    self.flights[-2]["NextBallPatternID"] = len(self.flights)
            elif len(self.flights) > 1:
                self.flights[-2]["NextBallPatternID"] = len(self.flights)

        last = touches[-1] if touches else None
        if last and last.who == "ball" and last.time < scene.end and (last.height or 0) > .25:  # the ball drops
            self.flights[-1]["NextBallPatternID"] = len(self.flights) + 1
            self.flights.append({"TimeInSeconds": 5, "IsBallEffect": False, "UsePhysics": True,
                                 "Physics": {"UseBound": True, "IsCollisionWait": False}})

    def lies(self, place):
        """Returns a pattern that only sets the ball's position. It ends immediately, because the ball can't be kicked while it runs."""
        return {"RunOnPlay": True, "IsBallEffect": False, "TimeInSeconds": 0, "ThisStartingPosition": self.on_grass(place)}

    def on_grass(self, place):
        """The client raises the ball's initial position by its radius."""
        return self.here(place - [0, BALL_HEIGHT, 0])

    def rests(self):
        """Initial position of the ball. The first motion with the ball may begin with it some distance ahead."""
        first = self.scene.touches[0]
        if first.who == "ball":
            return self.scene.touch_place(first, first.time)
        man = self.scene.men[first.who]
        part = next((part for part in man.parts if part.motion.has_ball), None)
        place = man.joints(max(part.start, 0) + .01)[0][BALL].copy() if part else self.scene.touch_place(first, first.time)
        return np.array([place[0], max(place[1], BALL_HEIGHT), place[2]])

    def holder(self, time):
        """The footballer who has the ball at his feet or in his hands, so that it follows his motion."""
        i, held = self.scene.ball_holder(time)
        if not self.scene.touches or not held:
            return None
        name = self.scene.touches[max(i, 0)].who
        man = self.scene.men[name]
        if i < 0 and not man.parts[man.part(time)].motion.has_ball:
            return None
        return name

    # Footballers

    def man(self, man):
        parts = self.in_steps(man.parts)
        begins = [0] + [max(frame(part.start), 0) for part in parts[1:]] + [self.end + 15]
        patterns = []
        for i, part in enumerate(parts):
            start, end = begins[i], min(begins[i + 1], self.end + 15)
            if end <= start or start > self.end:
                continue
            pattern = {"TimeInSeconds": round((end - start + .5) / RATE, 4), "IsMotionFinishWait": False,
                       "ActionCategory": part.motion.state[0], "ThisAnimationState": part.motion.state[1]}
            if not patterns:
                pattern["IsMotionReset"] = True
            if self.side < 0:
                pattern["StartingMirror"] = 1
            {Act: self.act, Go: self.go, Wait: self.wait}[type(part)](pattern, man, part, start, end, not patterns)
            pattern |= self.with_ball(man, start, end)
            if not isinstance(part, Act) and self.scene.touches:
                pattern |= {"UseLookAt": True}  # with the ball at his feet he looks ahead, so that his face stays visible
                if not part.motion.has_ball:
                    pattern |= {"LookAtType": "Target", "SelectDirectionType": "Ball"}
            patterns.append(pattern)
        effects = self.effects(man)
        if effects and patterns:
            patterns[0]["EffectDatas"] = effects
        return patterns

    def in_steps(self, parts):
        """Splits large turns on the spot into two steps."""
        steps = parts[:1]
        for before, part in zip(parts, parts[1:]):
            yaw = before.where(part.start)[1]
            turn = difference(yaw, part.where(part.start + (1 if isinstance(part, Wait) else 0))[1])
            if abs(turn) > 80 and isinstance(part, Wait):
                steps.append(Wait(part.start, part.motion, part.place, yaw + turn * .45, lambda time: None))
                part = Wait(part.start + .17, part.motion, part.place, part.yaw, part.ball)
            elif abs(turn) > 80 and isinstance(part, Act) and isinstance(before, Wait) and part.start - before.start > .4:
                steps.append(Wait(part.start - .2, before.motion, before.place, yaw + turn * .6, lambda time: None))
            steps.append(part)
        return steps

    def stands(self, pattern, place, yaw, first=True):
        """Sets the initial position. Later patterns continue where the previous one ended, which may differ slightly from the plan."""
        if first:
            pattern |= {"UseCurrentPosition": False, "ThisStartingPosition": self.here(place)}
        if yaw is not None:
            pattern |= {"UseCurrentRotation": False, "ThisStartingRotation": [0, self.yaw(yaw), 0]}

    def skip(self, pattern, seconds, pace=1):
        """Skips the first seconds of a motion by playing three frames at a higher speed."""
        if seconds > .01:
            pattern["StartSkipSpeed"] = round(1 + seconds / pace / .1, 3)

    def act(self, pattern, man, part, start, end, first):
        place, yaw = part.where(start / RATE)
        plays = any(m.who == man.name and m.motion is part.motion and start <= frame(m.time) for m in self.scene.touches)
        self.stands(pattern, place, yaw if first else None, first or plays)
        pattern["EngineType"] = "RootMotion"
        if part.pace != 1:
            pattern["StartingSpeed"] = round(float(part.pace), 2)
        if not first:  # turns him into the right direction
            pattern |= {"BasePathControllers": self.waypoints([place + rotated(yaw, (0, FAR))]), "RotationUpdateMax": 8}
        self.skip(pattern, start / RATE - part.start if part.start < start / RATE - .02 else 0)

    def wait(self, pattern, man, part, start, end, first):
        """Stands, and turns towards the ball's future position."""
        place, yaw = part.where(start / RATE)
        self.stands(pattern, place, yaw if first else None, first)
        later = part.where(start / RATE + min((end - start) / RATE, 1.2) * .8)[1]
        pattern |= {"EngineType": "RootMotion", "BasePathControllers": self.waypoints([place + rotated(later, (0, FAR))])}
        if first:
            self.skip(pattern, part.shift % part.motion.length)

    def go(self, pattern, man, part, start, end, first):
        stop = frame(part.end)
        step = part.where(stop / RATE)[0] - part.where((stop - 1) / RATE)[0] if stop >= self.end - 1 else 0  # keeps running after the scene's end
        at = lambda f: part.where(min(f, stop) / RATE)[0] + max(f - stop, 0) * step
        places = [at(f) for f in np.linspace(start + 1, end, max(6, (end - start) // 4))]
        places[-1] = places[-1] + (places[-1] - at(end - 1)) * .5  # the movement lasts half a frame longer than it is visible
        yaw = part.where((start + 1) / RATE)[1]
        self.stands(pattern, places[0], yaw if first else None, first)
        pattern["BasePathControllers"] = self.waypoints(places[1:])
        sideways = {"gk_side_left": "Left", "gk_side_right": "Right"}.get(part.motion.name)
        if sideways:
            pattern["MovementDirection"] = sideways if self.side > 0 else OTHER_SIDE[sideways]
        else:
            pattern["MovementDirection"] = "Back" if part.backwards else "Front"
        if part.motion.speed and part.speed > .3:
            pattern["StartingSpeed"] = round(part.speed, 2)
        if first:
            self.skip(pattern, part.share_of_stride(start / RATE) * part.motion.length, part.speed / part.motion.speed)

    def with_ball(self, man, start, end):
        touches = [m for m in self.scene.touches if m.who == man.name and m.motion and start <= self.moment(m) < end]
        holds = self.holder((start + .5) / RATE) == man.name
        if not holds and not touches:
            return {}
        flight = next((self.starts[m] for m in touches if m in self.starts), 0)
        return {"IsHoldingBall": holds, "HasBallInPattern": not holds and any(map(self.takes, touches)), "HasBallOutPattern": flight > 0, "BallOutPatternID": flight}

    def takes(self, touch):
        """True if the ball follows his motion after the event. False for a ball that lies or flies until he kicks it, and
        for one that only bounces off him."""
        touches = self.scene.touches
        number = touches.index(touch)
        if not touch.motion.ball_in:
            return number == 0
        return touch.releases or number + 1 == len(touches) or touches[number + 1].who != "ball"

    def effects(self, man):
        """Adds effects: a gold ring marks the key footballer. Effects of skills are only visible if a skill is used."""
        scene, cues = self.scene, []
        if man.name == scene.key and not scene.dark:
            cues.append({"EffectName": "Presentation", "BodyTarget": "Foot", "Time": round(scene.end, 2)})
        if scene.is_duel and man.name in self.skilled():
            cues.append({"EffectName": "AuraEffectLv1", "BodyTarget": "Foot", "Time": round(scene.end, 2)})
            touch = next((m for m in scene.touches if m.who == man.name and m.motion and m.time > .2 and m.releases), None)
            if touch:
                at = round(self.moment(touch) / RATE, 2)
                cues += [{"EffectName": "BurstEffectLv1", "BodyTarget": "Foot", "DelayTime": at, "Time": .8},
                         {"EffectName": "HitEffectLv1", "TargetType": "Ball", "DelayTime": at, "Time": .5}]
        slide = next((p for p in man.parts if isinstance(p, Act) and p.motion.name in ("slide_tackle", "goal_knee_slide") and p.start > -.3), None)
        if slide and not cues:
            cues.append({"EffectName": "smokeEffect01", "BodyTarget": "Foot", "DelayTime": round(max(slide.start + .38, 0), 2), "Time": .8})
        return cues

    def skilled(self):
        """Returns the footballers who may use a skill: both in a duel and the goalkeeper; for special skills, the performer and his partners."""
        key = self.scene.key
        if not self.scene.is_special:
            return {key, "A1", "D1", "DK"}
        partners = sum(kind == "show" and rest[0] == "partner" for _, _, kind, rest in self.scene.cues)
        return {key} | {f"{key[0]}{number + 2}" for number in range(partners)}

    def arm(self, start, colour, place):
        """The referee's card is held by a model of a single arm, whose lower end is outside the frame. Until it is needed, the arm is out of sight."""
        eye = self.scene.shots[0]["eyes"][0]
        place = np.array([place[0] + self.scene.origin[0], -.45, place[1] + self.scene.origin[1]])
        state = MOTIONS["referee_card"].state
        away = {"TimeInSeconds": round((frame(start) + .5) / RATE, 4), "IsMotionFinishWait": False}
        self.stands(away, place + [0, 0, 200], 0)
        shows = {"TimeInSeconds": round((self.end - frame(start) + 15) / RATE, 4), "IsMotionFinishWait": False, "IsMotionReset": True, "IsArmModel": True,
                 "CardType": colour.capitalize(), "ActionCategory": state[0], "ThisAnimationState": state[1]}
        self.stands(shows, place, heading((eye - place)[[0, 2]]))
        return [away, shows]
