"""Converts a scene to the track records that the client plays. A track consists of patterns, one after another.

In the client, the last update of a pattern and the first update of the next one take place in the same frame, and a motion
has already advanced by one frame when it is first visible. Therefore the times in this file are multiples of a frame, and the
positions are those that are visible in that frame.
"""
import math

import numpy as np

from dimensions import GOAL_HEIGHT, HALF_LENGTH, HALF_WIDTH
from movement import (BALL, BALL_HEIGHT, CELL, MOTIONS, SHOTS, PlayMotion, Run, Sidestep, Wait, angle_difference, heading,
                      rotated)

RATE = 30
CUES = {"duel": "ParameterMatch", "kick-off": "KickOff", "goal": "Goal", "foul": "Foul", "change": "ChangeFootballer", "tactics": "Tactics",
        "partner": "CombinationSkillFootballer", "line": "CombinationCommentary", "player": "GachaFootballer", "item": "GachaItem"}
EFFECTS = {"burst": "GachaFlashEffect_01"}
OTHER_SIDE = {"Left": "Right", "Right": "Left"}
HEADERS = {"header", "header_stand", "header_dive"}
DIRECTION_DISTANCE = 12  # distance in metres to a waypoint that only sets a direction


def frame(time):
    """Returns the number of the client's frame at a time in seconds."""
    return round(time * RATE)


def track_name(name):
    """Returns the client's name for a footballer or the ball: "OffensFootballer1" for A1, "DefenseFootballerGK" for DK."""
    if name == "ball":
        return "Ball"
    side = "Offens" if name[0] == "A" else "Defense"
    number = "GK" if name[1:] == "K" else name[1:]
    return f"{side}Footballer{number}"


def numbers(values):
    """Rounds numbers for the output. Adding 0 converts -0 to 0."""
    return [round(float(v), 3) + 0.0 for v in values]


class Tracks:
    def __init__(self, scene):
        row, column = divmod(scene.cell, 10)
        self.scene = scene
        self.side = -1 if scene.mirrored else 1
        self.cell = np.array([(column - 3) * CELL[0], 0, (3 - row) * CELL[1]])
        self.grid = row * 10 + 3 + (column - 3) * self.side
        self.end = frame(scene.end)
        self.flights = []  # the patterns of the ball
        self.flight_numbers = {}  # the number of the pattern that each touch starts
        self.add_flights()

    def to_cell(self, position):
        """Converts a position on the pitch to one relative to the centre of the cell. Mirrors it if the scene is the version for
        the other wing."""
        position = position if len(position) == 3 else np.array([position[0], 0, position[1]])
        return numbers((position - self.cell) * [self.side, 1, 1])

    def waypoints(self, positions):
        return [{"Position": self.to_cell(position)} for position in positions]

    def yaw(self, degrees):
        return round(float(angle_difference(0, degrees * self.side)), 1)

    def to_record(self, name):
        scene = self.scene

        def track(kind, patterns):
            return {f"{kind}ScenePlaybackController": {f"{kind}PatternControllers": patterns}}

        camera_patterns = [self.camera_pattern(shot) for shot in scene.shots]
        tracks = {"Camera": {"CameraScenePlaybackController": {"ThisCameraPatternControllers": camera_patterns}}}
        if self.flights:
            tracks["Ball"] = track("Ball", self.flights)
        for footballer in sorted(scene.footballers.values(), key=lambda footballer: footballer.name):
            tracks[track_name(footballer.name)] = track("Footballer", self.footballer_patterns(footballer))
        for number, (start, colour, position) in enumerate(scene.arms):
            tracks[track_name(f"A{10 - number}")] = track("Footballer", self.arm_patterns(start, colour, position))

        settings = {"GridID": self.grid, "FootballerDrawRangeEnabled": not self.leaves_pitch()}
        if scene.turns:
            settings["UseSpecialSkillMirrorType"] = True
        if scene.dark:
            settings["DarkSeconds"] = scene.dark
        if scene.masts:
            settings["MastTimes"] = scene.masts
        return {"name": name, "use": "Match/HighlightScene", "MatchSceneData": settings, "set": tracks}

    def leaves_pitch(self):
        """Returns True if a footballer is outside the pitch at any time."""
        limits = [HALF_WIDTH - .1, HALF_LENGTH - .1]
        return any((np.abs(footballer.placement(time)[0]) > limits).any()
                   for footballer in self.scene.footballers.values() for time in np.arange(0, self.scene.end, .2))

    # Camera

    def camera_pattern(self, shot):
        scene, start, end = self.scene, frame(shot["start"]), frame(shot["end"])
        seconds = round((end - start - .5) / RATE, 4)  # camera patterns last one frame longer than other patterns with the same duration
        pattern = {"UseCurrentPosition": False, "ThisStartingPosition": self.to_cell(shot["eyes"][0]), "TimeInSeconds": seconds,
                   "StartingFieldOfView": shot["lens"]}
        if np.linalg.norm(shot["eyes"][-1] - shot["eyes"][0]) > .01:
            pattern |= {"BasePathControllers": self.waypoints(shot["eyes"][1:]),
                        "TweenEasingType": "Easeout" if shot["settles"] else "Linear"}
        if shot["closer"] != 1:
            pattern["CameraFoVControllers"] = [{"TargetFoV": round(shot["lens"] * shot["closer"], 1), "TimeInSeconds": seconds}]

        if shot["subject"]:
            pattern |= {"TargetTypeA": track_name(shot["subject"]), "SelectBodyA": "Chest", "ThisTargetOffset": numbers(shot["aim"] * [self.side, 1, 1]),
                        "Weight": shot["weight"]}
        if isinstance(shot["second"], str):
            pattern |= {"TargetTypeB": track_name(shot["second"]), "SelectBodyB": "Chest"}
        elif shot["second"] is not None:
            pattern["CameraTargetPathControllers"] = self.waypoints([shot["second"]])
        else:  # without a target B, the camera wouldn't turn
            pattern |= {"TargetTypeB": track_name(shot["subject"]), "SelectBodyB": "Chest"}

        cues = [{"DelayTime": round(cue.time - shot["start"], 2), "AnimationType": CUES[cue.name]} for cue in scene.cues
                if cue.kind == "show" and shot["start"] <= cue.time < shot["end"]]
        # The client only shows the panels of a duel if this list exists, even if it is empty.
        if cues or scene.is_duel and shot is scene.shots[0]:
            pattern["UIAnimationDatas"] = cues
        sounds = [{"DelayTime": round(time - shot["start"], 2), "SoundType": sound} for time, sound in self.sounds()
                  if shot["start"] <= time < shot["end"]]
        if sounds:
            pattern["SoundDatas"] = sounds
        return pattern

    def sounds(self):
        """Returns the times and names of all sounds: those that the scene lists, and those that follow from motions and events."""
        scene = self.scene
        listed = [(cue.time, cue.name) for cue in scene.cues if cue.kind == "sound"]

        def is_listed(time, sound):
            # The motion of a save sounds like a catch, unless the scene lists a punch.
            names = ["Catch", "Punching"] if sound == "Catch" else [sound]
            return any(listed_sound in names and abs(time - listed_time) < .5 for listed_time, listed_sound in listed)

        derived = [(time, sound) for time, sound in self.crowd_sounds(listed) + self.motion_sounds() + self.dribble_sounds()
                   if 0 <= time < scene.end and not is_listed(time, sound)]
        return sorted(listed + derived)

    def crowd_sounds(self, listed):
        """The crowd cheers at the start of a duel with a shot, and boos if the shot fails."""
        scene = self.scene
        if not any(touch.word in SHOTS for touch in scene.touches):
            return []

        sounds = []
        if scene.is_duel and not any(sound == "Cheer" and time < .5 for time, sound in listed):
            sounds.append((0, "CheerLoop"))
        last = scene.touches[-1]
        is_goal = any(cue.name == "goal" for cue in scene.cues if cue.kind == "show")
        is_off_target = last.who == "ball" and (abs(last.position[0]) > 3.2 or (last.height or 0) > GOAL_HEIGHT)
        if not is_goal and (last.who[0] == "D" or is_off_target):
            sounds.append((last.time + .25, "Booing"))
        return sounds

    def motion_sounds(self):
        scene, sounds = self.scene, []
        for action in scene.actions:
            if action.motion is None or scene.dark:
                continue
            for time, sound in action.motion.sounds:
                if action.misses and sound != "Sliding":
                    continue
                if action.word in HEADERS:
                    sound = "Punching"
                elif action.word in SHOTS and scene.is_special:
                    sound = "ShootStrong"
                sounds.append((action.time - action.motion.touch + time, sound))
        return sounds

    def dribble_sounds(self):
        runs = [part for footballer in self.scene.footballers.values() for part in footballer.parts
                if isinstance(part, Run) and part.motion.has_ball]
        return [(time, "Dribble") for run in runs for time in np.arange(max(run.start, 0) + .1, run.end - .3, run.motion.length * 2)]

    # Ball

    def touch_frame(self, action):
        """Returns the frame in which a footballer touches the ball. It is the frame after the event of the motion."""
        if action.motion is None or not action.touches:
            return frame(action.time)
        start = action.time - action.motion.touch
        return frame(start) + math.ceil(action.motion.touch * RATE - 1e-3) if start > 0 else math.ceil(action.time * RATE - 1e-3)

    def add_flights(self):
        """Adds the patterns of the ball. While a footballer has the ball, it follows his motion and needs no pattern."""
        scene, touches = self.scene, self.scene.touches
        # A ball without any pattern would be invisible.
        is_only_placed = len(touches) == 1 and touches[0].who == "ball"
        is_reached_later = touches and touches[0].time > 0 and not self.ball_carrier(0)
        if is_only_placed or is_reached_later:
            self.flights.append(self.resting_ball(self.initial_ball_position()))

        for action, next_touch in zip(touches, touches[1:]):
            passes_on = action.releases or action.who == "ball" or next_touch.who == "ball"
            if not passes_on or action.time >= scene.end or next_touch.time <= 0:
                continue
            if action.who != "ball" and action.releases and action.time > 0:  # the motion of the footballer starts the pattern
                self.flights.append(self.flight(action, next_touch))
                self.flight_numbers[action] = len(self.flights)
            elif self.touch_frame(action) <= 0:  # the ball is already moving when the scene begins, or lies on the ground
                start, end = (scene.flight_position(action, next_touch, time) for time in (max(action.time, 0), next_touch.time))
                self.flights.append(self.resting_ball(start))
                is_resting = np.linalg.norm(end - start) < .05
                if not is_resting:
                    self.continue_flight(self.flight(action, next_touch))
            else:
                self.continue_flight(self.flight(action, next_touch))

        last = touches[-1] if touches else None
        if last and last.who == "ball" and last.time < scene.end and (last.height or 0) > .25:  # the ball falls to the ground
            self.continue_flight({"TimeInSeconds": 5, "IsBallEffect": False, "UsePhysics": True,
                                  "Physics": {"UseBound": True, "IsCollisionWait": False}})

    def continue_flight(self, pattern):
        """Adds a pattern of the ball that follows immediately after the previous one."""
        if self.flights:
            self.flights[-1]["NextBallPatternID"] = len(self.flights) + 1
        self.flights.append(pattern)

    def flight(self, action, next_touch):
        """Returns the pattern of the ball's flight between two touches."""
        scene = self.scene
        start, end = max(self.touch_frame(action), 0), self.touch_frame(next_touch)
        times = np.linspace(max(action.time, 0), next_touch.time, 7)
        moves_by_itself = action.who == "ball" and action.time < 0 and next_touch.who == "ball"
        has_trail = bool(scene.dark or action.word in SHOTS or moves_by_itself)
        flight = {"TimeInSeconds": round((end - start) / RATE, 4), "IsBallEffect": has_trail,
                  "BasePathControllers": self.waypoints(scene.flight_position(action, next_touch, time) for time in times[1:])}
        if has_trail:
            flight |= {"IsBallEffectWaitSetting": True, "BallEffectWaitTime": 0}
            if scene.is_duel or scene.is_special:  # if a skill is used, the client replaces this effect with the trail of the skill
                flight["EffectDatas"] = [{"EffectName": "TrailEffectLv1"}]

        effects = [{"EffectName": EFFECTS[cue.name], "TargetType": "Ball", "DelayTime": round((frame(cue.time) - start) / RATE, 2),
                    "Time": .8} for cue in scene.cues if cue.kind == "effect" and start <= frame(cue.time) < end]
        if effects:
            flight["EffectDatas"] = effects
        return flight

    def resting_ball(self, position):
        """Returns a pattern that only sets the position of the ball. It ends immediately, because a footballer can't kick the
        ball during a pattern."""
        return {"RunOnPlay": True, "IsBallEffect": False, "TimeInSeconds": 0, "ThisStartingPosition": self.ball_start(position)}

    def ball_start(self, position):
        """Returns the initial position of the ball for a pattern. It is lower by the ball's radius, because the client adds this
        radius."""
        return self.to_cell(position - [0, BALL_HEIGHT, 0])

    def initial_ball_position(self):
        """Returns the initial position of the ball. In some motions, the ball is a certain distance in front of the footballer
        when he reaches it."""
        first = self.scene.touches[0]
        if first.who == "ball":
            return self.scene.touch_position(first, first.time)
        footballer = self.scene.footballers[first.who]
        part = next((part for part in footballer.parts if part.motion.has_ball), None)
        position = footballer.joints(max(part.start, 0) + .01)[0][BALL].copy() if part else self.scene.touch_position(first, first.time)
        return np.array([position[0], max(position[1], BALL_HEIGHT), position[2]])

    def ball_carrier(self, time):
        """Returns the name of the footballer who has the ball at his feet or in his hands, or None. The ball then follows his
        motion."""
        name = self.scene.ball_holder(time)
        if name is None or self.scene.last_touch(time) >= 0:
            return name
        footballer = self.scene.footballers[name]
        return name if footballer.parts[footballer.part_index(time)].motion.has_ball else None

    # Footballers

    def footballer_patterns(self, footballer):
        parts = self.split_turns(footballer.parts)
        last_frame = self.end + 15  # footballers continue to move for half a second after the scene
        starts = [0] + [max(frame(part.start), 0) for part in parts[1:]] + [last_frame]
        patterns = []
        for part, start, next_start in zip(parts, starts, starts[1:]):
            end = min(next_start, last_frame)
            if start < end and start <= self.end:
                patterns.append(self.footballer_pattern(footballer, part, start, end, is_first=not patterns))

        effects = self.effect_records(footballer)
        if effects and patterns:
            patterns[0]["EffectDatas"] = effects
        return patterns

    def footballer_pattern(self, footballer, part, start, end, is_first):
        pattern = {"TimeInSeconds": round((end - start + .5) / RATE, 4), "IsMotionFinishWait": False,
                   "ActionCategory": part.motion.state[0], "ThisAnimationState": part.motion.state[1]}
        if is_first:
            pattern["IsMotionReset"] = True
        if self.side < 0:
            pattern["StartingMirror"] = 1

        add_fields = {PlayMotion: self.add_motion, Run: self.add_run, Sidestep: self.add_run, Wait: self.add_wait}[type(part)]
        add_fields(pattern, footballer, part, start, end, is_first)
        pattern |= self.ball_fields(footballer, start, end)
        if not isinstance(part, PlayMotion) and self.scene.touches:
            pattern["UseLookAt"] = True  # a footballer with the ball looks ahead, so his face is visible; all others look at the ball
            if not part.motion.has_ball:
                pattern |= {"LookAtType": "Target", "SelectDirectionType": "Ball"}
        return pattern

    def split_turns(self, parts):
        """Splits large turns of standing footballers into two smaller turns."""
        split_parts = parts[:1]
        for before, part in zip(parts, parts[1:]):
            is_wait = isinstance(part, Wait)
            yaw = before.placement(part.start)[1]
            next_yaw = part.placement(part.start + 1 if is_wait else part.start)[1]
            turn = angle_difference(yaw, next_yaw)
            if abs(turn) > 80 and is_wait:
                split_parts.append(Wait(part.start, part.motion, part.position, yaw + turn * .45, lambda time: None))
                part = Wait(part.start + .17, part.motion, part.position, part.yaw, part.ball)
            elif abs(turn) > 80 and isinstance(part, PlayMotion) and isinstance(before, Wait) and part.start - before.start > .4:
                split_parts.append(Wait(part.start - .2, before.motion, before.position, yaw + turn * .6, lambda time: None))
            split_parts.append(part)
        return split_parts

    def set_start(self, pattern, position, yaw, first=True):
        """Sets the initial position and rotation of a pattern. Only the first pattern has a position: the others continue where
        the previous one has ended, which can differ slightly from the plan."""
        if first:
            pattern |= {"UseCurrentPosition": False, "ThisStartingPosition": self.to_cell(position)}
        if yaw is not None:
            pattern |= {"UseCurrentRotation": False, "ThisStartingRotation": [0, self.yaw(yaw), 0]}

    def skip_start(self, pattern, seconds, pace=1):
        """Skips the first seconds of a motion. The client plays three frames at a higher speed for this."""
        if seconds > .01:
            pattern["StartSkipSpeed"] = round(1 + seconds / pace / .1, 3)

    def add_motion(self, pattern, footballer, part, start, end, first):
        position, yaw = part.placement(start / RATE)
        touches_ball = any(touch.who == footballer.name and touch.motion is part.motion and start <= frame(touch.time)
                           for touch in self.scene.touches)
        self.set_start(pattern, position, yaw if first else None, first or touches_ball)
        pattern["EngineType"] = "RootMotion"
        if part.pace != 1:
            pattern["StartingSpeed"] = round(float(part.pace), 2)
        if not first:  # the footballer turns towards a distant waypoint
            pattern |= {"BasePathControllers": self.waypoints([position + rotated(yaw, (0, DIRECTION_DISTANCE))]), "RotationUpdateMax": 8}
        skipped_seconds = start / RATE - part.start
        if skipped_seconds > .02:
            self.skip_start(pattern, skipped_seconds)

    def add_wait(self, pattern, footballer, part, start, end, first):
        """The footballer stands and turns towards the future position of the ball."""
        position, yaw = part.placement(start / RATE)
        self.set_start(pattern, position, yaw if first else None, first)
        later = part.placement(start / RATE + min((end - start) / RATE, 1.2) * .8)[1]
        pattern |= {"EngineType": "RootMotion", "BasePathControllers": self.waypoints([position + rotated(later, (0, DIRECTION_DISTANCE))])}
        if first:
            self.skip_start(pattern, part.time_offset % part.motion.length)

    def add_run(self, pattern, footballer, part, start, end, first):
        # If the run lasts until the end of the scene, the footballer keeps running after it. Any other run continues for less than a
        # frame, if the next movement starts slightly later than planned because times are rounded to frames.
        keeps_running = frame(part.end) >= self.end - 1
        last_step = part.placement(part.end)[0] - part.placement(part.end - 1 / RATE)[0]

        def position_at(frame_number):
            excess = max(frame_number - part.end * RATE, 0)
            return part.placement(frame_number / RATE)[0] + (excess if keeps_running else min(excess, .5)) * last_step

        # In a short run, waypoints close to the start could be behind a footballer who has got slightly further than planned.
        count = max((end - start) // 4, min(6, (end - start) // 2), 2)
        positions = [position_at(f) for f in np.linspace(start + 1, end, count)]
        # The movement continues for half a frame after the last visible position. The first pattern already starts at the position of
        # its first frame, so it covers the distance of one more frame.
        positions[-1] = positions[-1] + (positions[-1] - position_at(end - 1)) * (1.5 if first else .5)
        yaw = part.placement((start + 1) / RATE)[1]
        self.set_start(pattern, positions[0], yaw if first else None, first)
        pattern["BasePathControllers"] = self.waypoints(positions[1:])

        sideways = {"gk_side_left": "Left", "gk_side_right": "Right"}.get(part.motion.name)
        if sideways:
            pattern["MovementDirection"] = sideways if self.side > 0 else OTHER_SIDE[sideways]
        else:
            pattern["MovementDirection"] = "Back" if part.backwards else "Front"
        if part.motion.speed and part.speed > .3:
            pattern["StartingSpeed"] = round(part.speed, 2)
        if first:
            self.skip_start(pattern, part.stride_phase(start / RATE) * part.motion.length, part.speed / part.motion.speed)

    def ball_fields(self, footballer, start, end):
        """Returns the fields that specify when a footballer receives, holds and plays the ball."""
        touches = [touch for touch in self.scene.touches
                   if touch.who == footballer.name and touch.motion and start <= self.touch_frame(touch) < end]
        holds = self.ball_carrier((start + .5) / RATE) == footballer.name
        if not holds and not touches:
            return {}
        flight = next((self.flight_numbers[touch] for touch in touches if touch in self.flight_numbers), 0)
        fields = {"IsHoldingBall": holds, "HasBallInPattern": not holds and any(map(self.controls_ball, touches)),
                  "HasBallOutPattern": flight > 0, "BallOutPatternID": flight}
        if holds and self.scene.dark:  # the ball glows in the dark
            fields |= {"IsBallEffect": True, "IsBallEffectWaitSetting": True, "BallEffectWaitTime": 0}
        return fields

    def controls_ball(self, touch):
        """Returns True if the ball follows the footballer's motion after a touch. Returns False if he kicks the ball immediately,
        or if it only bounces off him."""
        touches = self.scene.touches
        number = touches.index(touch)
        if not touch.motion.ball_in:
            return number == 0
        return touch.releases or number + 1 == len(touches) or touches[number + 1].who != "ball"

    def effect_records(self, footballer):
        """Returns the visual effects of a footballer: a gold ring if he is the key footballer, and the effects of his skill. The
        client only shows the latter if he uses one."""
        scene, effects = self.scene, []
        has_ring = footballer.name == scene.key and not scene.dark
        if has_ring:
            effects.append({"EffectName": "Presentation", "BodyTarget": "Foot", "Time": round(scene.end, 2)})
        if scene.is_duel and footballer.name in self.skill_users():
            effects.append({"EffectName": "AuraEffectLv1", "BodyTarget": "Foot", "Time": round(scene.end, 2)})
            touches = [touch for touch in scene.touches if touch.who == footballer.name and touch.motion and touch.time > .2]
            if touches:
                delay = round(self.touch_frame(touches[0]) / RATE, 2)
                effects.append({"EffectName": "AreaEffectLv1", "BodyTarget": "Foot", "DelayTime": delay, "Time": 1})
            kick = next((touch for touch in touches if touch.releases), None)
            if kick:
                delay = round(self.touch_frame(kick) / RATE, 2)
                effects += [{"EffectName": "BurstEffectLv1", "BodyTarget": "Foot", "DelayTime": delay, "Time": .8},
                            {"EffectName": "HitEffectLv1", "TargetType": "Ball", "DelayTime": delay, "Time": .5}]

        if scene.dark:  # the ball keeps glowing in the dark when a goalkeeper has caught it
            effects += [{"EffectName": "GachaTrailEffectLoopLv1", "DelayTime": round(self.touch_frame(touch) / RATE, 2)}
                        for touch in scene.touches if touch.who == footballer.name and touch.time > 0 and not touch.releases]

        slide = next((part for part in footballer.parts
                      if isinstance(part, PlayMotion) and part.motion.name in ("slide_tackle", "goal_knee_slide") and part.start > -.3), None)
        if slide and not has_ring:  # the client can't show a ring and dust for the same footballer
            delay = round(max(slide.start + .38, 0), 2)
            effects.append({"EffectName": "smokeEffect01", "BodyTarget": "Foot", "DelayTime": delay, "Time": .8})
        return effects

    def skill_users(self):
        """Returns the names of the footballers who can use a skill: both opponents in a duel and the goalkeeper, or in scenes of
        special skills, the performer and his partners."""
        key = self.scene.key
        if not self.scene.is_special:
            return {key, "A1", "D1", "DK"}
        partners = sum(cue.kind == "show" and cue.name == "partner" for cue in self.scene.cues)
        return {key} | {f"{key[0]}{number + 2}" for number in range(partners)}

    def arm_patterns(self, start, colour, position):
        """Returns the patterns of the referee's arm that holds a card. It is a model of an arm only, whose end is outside the
        frame. Before it is needed, the arm is far away from the camera."""
        eye = self.scene.shots[0]["eyes"][0]
        position = np.array([position[0] + self.scene.origin[0], -.45, position[1] + self.scene.origin[1]])
        away = {"TimeInSeconds": round((frame(start) + .5) / RATE, 4), "IsMotionFinishWait": False}
        self.set_start(away, position + [0, 0, 200], 0)

        state = MOTIONS["referee_card"].state
        shows = {"TimeInSeconds": round((self.end - frame(start) + 15) / RATE, 4), "IsMotionFinishWait": False, "IsMotionReset": True,
                 "IsArmModel": True, "CardType": colour.capitalize(), "ActionCategory": state[0], "ThisAnimationState": state[1]}
        self.set_start(shows, position, heading((eye - position)[[0, 2]]))
        return [away, shows]
