"""Everybody whom the text doesn't name."""
import random

import numpy as np

from cameras import camera
from kit import HALF_LENGTH, HALF_WIDTH
from moving import MOTIONS, Act, Go, Man, Wait, difference, heading, turned

GOAL = np.array([0, HALF_LENGTH])
TOP_SPEED = 5.6
FEELINGS = {("goal", "A"): ("goal_jump", "goal_fist", "goal_roar", "clap"),
            ("goal", "D"): ("lose_hands_on_head", "idle_hands_on_hips", "lose_knees"),
            ("close", "A"): ("lose_hands_on_head", "complain"), ("close", "D"): ("clap", "goal_fist"),
            ("foul", "A"): ("complain", "referee_point"), ("foul", "D"): ("idle_hands_on_hips", "complain")}


def add_others(scene):
    """Attackers offer themselves where the camera sees them, defenders mark them on the goal side, and all feel what happens."""
    if any(scene.others):
        Others(scene).add()


class Others:
    def __init__(self, scene):
        self.scene, self.chance = scene, random.Random(scene.name)
        self.times = np.linspace(0, scene.end, 13)
        balls = [scene.ball_at(t) for t in self.times]
        self.balls = np.array([[*scene.origin] if ball is None else ball[[0, 2]] for ball in balls])
        self.paths = {name: np.array([man.where(t)[0] for t in self.times]) for name, man in scene.men.items()}
        self.views = [self.view(t) for t in self.times]
        self.shown = np.ones(len(self.times))
        self.event, self.kind = self.what_happens()
        early = self.event is not None and self.event < scene.end - .9
        self.stops = self.event + .4 if early else scene.end + .02
        self.is_kickoff = any(rest[0] == "kick-off" for _, _, _, rest in scene.cues)

    def view(self, time):
        """Eye, right and forward on the grass, half the picture's width, and whom nobody may cover: (side, distance)."""
        eye, look, shot = camera(self.scene, time)
        ahead = (look - eye)[[0, 2]] / max(np.linalg.norm((look - eye)[[0, 2]]), 1e-6)
        right, eye = np.array([ahead[1], -ahead[0]]), eye[[0, 2]]
        men = {shot["subject"], self.scene.key, shot["second"] if isinstance(shot["second"], str) else None} & set(self.scene.men)
        heroes = [self.scene.men[name].where(time)[0] for name in men] + [b for b in [self.scene.ball_at(time)] if b is not None]
        heroes = [(h if len(h) == 2 else h[[0, 2]]) - eye for h in heroes]
        return eye, right, ahead, np.tan(np.radians(shot["lens"]) / 2) * 16 / 9, [(h @ right, h @ ahead) for h in heroes]

    def what_happens(self):
        """When the others have something to cheer or to be sorry about."""
        for _, at, word, rest in self.scene.cues:
            if word == "show" and rest[0] in ("goal", "foul"):
                return at, rest[0]
        for mark in self.scene.touches:
            if mark.who == "DK" or mark.who == "ball" and mark.place[1] > HALF_LENGTH - .5 and mark.time > .5:
                return mark.time, "close"
        return None, None

    def fits(self, path, partner=None, near=2.4):
        """How well this way fills the picture; below 0: somebody or the view is in his way."""
        worth = 0
        if np.abs(path[:, 0]).max() > HALF_WIDTH - .5 or np.abs(path[:, 1]).max() > HALF_LENGTH - 2:
            return -1
        for name, other in self.paths.items():
            if np.linalg.norm(path - other, axis=1).min() < (1.0 if name == partner else near):
                return -1
        if self.scene.touches and np.linalg.norm(path - self.balls, axis=1).min() < 2.4:
            return -1
        for place, (eye, right, ahead, wide, heroes), shown in zip(path, self.views, self.shown):
            side, far = (place - eye) @ right, (place - eye) @ ahead
            if far < -.5 or abs(side) > far * wide + 1.2:
                continue
            if far < 5.5:
                return -1
            for hero_side, hero_far in heroes:
                if hero_far > 1 and abs(side / far - hero_side / hero_far) < (.55 / far + .45 / hero_far) * (1 if far < hero_far + 9 else .5):
                    return -1
            if abs(side) < far * wide * .92:
                worth += min(1, 12 / far) / shown
        return worth

    def may_stand(self, side, place):
        """Before the kick-off everybody is in his own half, and the others stay out of the circle."""
        return not self.is_kickoff or (place[1] < -.5 if side == "A" else place[1] > .5 and np.linalg.norm(place) > 6.4)

    def take(self, side, path):
        number = 1 + max([int(n[1:]) for n in self.scene.men if n[0] == side and n[1:].isdigit()] or [0])
        man = Man(f"{side}{number}")
        a, b = path[0], path[-1]
        end, far = self.scene.end, np.linalg.norm(b - a)
        stops = self.stops
        ball = self.balls[0]
        if far:
            yaw = heading(b - a)
            go = Go(0, stops, a, yaw, b, yaw, False, (False, False))
            if side == "A" and go.motion.name == "run" and a[1] > ball[1] - 3:
                go.motion = MOTIONS["run_call"]
            man.parts.append(go)
        else:
            b, yaw = a, heading(ball - a)
            near = np.linalg.norm(a - ball) < 16
            man.parts.append(Wait(0, MOTIONS["idle_ready" if near else "idle_look"], a, yaw, self.scene.ball_roughly))
        if stops < end:
            self.feel(man, side, stops, b, yaw)
        self.scene.men[man.name] = man
        self.paths[man.name] = np.array([man.where(t)[0] for t in self.times])
        for i, (place, (eye, right, ahead, wide, _)) in enumerate(zip(path, self.views)):
            if abs((place - eye) @ right) < (place - eye) @ ahead * wide:
                self.shown[i] += 1
        return man.name

    def feel(self, man, side, time, place, yaw):
        hero = self.scene.men.get(self.scene.key)
        if self.kind == "goal" and side == "A" and hero:  # they all run to him
            to = hero.where(self.scene.end)[0]
            away = (place - to) / max(np.linalg.norm(place - to), 1e-6)
            reach = to + away * self.chance.uniform(2.2, 3.2)
            wanted = np.linalg.norm(reach - place)
            if wanted > 2.5 and np.linalg.norm(place - to) > 3.2:
                stops = min(time + wanted / 5.4, self.scene.end + .3)
                reach = place + (reach - place) * (stops - time) * 5.4 / wanted
                path = np.array([place + (reach - place) * s for s in np.linspace(0, 1, len(self.times))])
                if self.free_way(path, time, stops):
                    go = Go(time, stops, place, yaw, reach, heading(reach - place), False, (False, False))
                    go.motion = MOTIONS["run_call"]
                    man.parts.append(go)
                    time, place, yaw = stops, reach, heading(to - reach)
        elif hero:
            yaw += difference(yaw, heading(self.balls[-1] - place)) * .6
        if isinstance(man.parts[-1], Wait):
            time += self.chance.uniform(0, .35)
        if time < self.scene.end - .1:
            motion = MOTIONS[self.chance.choice(FEELINGS[self.kind, side])]
            man.parts.append(Act(time, motion, place, yaw))
            if not motion.loop and not motion.is_down and time + motion.length < self.scene.end:
                stop = time + motion.length
                man.parts.append(Wait(stop, MOTIONS["idle"], *man.parts[-1].where(stop), self.scene.ball_roughly))

    def free_way(self, path, start, stop):
        for time, (eye, right, ahead, wide, heroes) in zip(self.times, self.views):
            if start <= time:
                place = path[int(min((time - start) / (stop - start), 1) * (len(path) - 1))]
                side, far = (place - eye) @ right, (place - eye) @ ahead
                if 0 < far < 5 and abs(side) < far * wide + 1:
                    return False
                if any(0 < far < hero_far + .5 and abs(side / far - s / hero_far) < .5 / far + .4 / hero_far for s, hero_far in heroes):
                    return False
        return True

    def gather(self, wanted):
        """A celebration: they come running after him from behind, and make a half ring round him that is open to the camera."""
        hero, end = self.scene.men[self.scene.key], self.scene.end
        start, (to, _) = hero.where(0)[0], hero.where(end)
        eye = self.views[-1][0]
        open_side = heading(eye - to)
        for turn in (75, -80, 140, -135, 180, 110, -108):
            if wanted <= 0:
                return
            for _ in range(60):
                goal = to + turned(open_side + turn + self.chance.uniform(-12, 12), (0, self.chance.uniform(1.5, 2.6)))
                a = start + turned(heading(start - to) + self.chance.uniform(-75, 75), (0, self.chance.uniform(2.5, 12)))
                far = np.linalg.norm(goal - a)
                arrives = max(far / 6.2, min(self.chance.uniform(1.6, 3.2), end - .6))
                share = np.clip(self.times / arrives, 0, 1)[:, None]
                if self.fits(a + (goal - a) * share, near=.95) > 0:
                    break
            else:
                continue
            man = Man(f"A{1 + max(int(n[1:]) for n in self.scene.men if n[0] == 'A' and n[1:].isdigit())}")
            yaw, look = heading(goal - a), heading(to - goal)
            go = Go(0, arrives, a, yaw, goal, look, False, (False, False))
            go.motion = MOTIONS["run_call"] if go.motion.name == "run" else go.motion
            cheer = Act(arrives, MOTIONS[self.chance.choice(("goal_jump", "goal_fist", "goal_roar", "clap", "goal_jump"))], goal, look)
            man.parts += [go, cheer]
            if not cheer.motion.loop and arrives + cheer.motion.length < end:
                stop = arrives + cheer.motion.length
                man.parts.append(Act(stop, MOTIONS["clap"], *cheer.where(stop)))
            self.scene.men[man.name] = man
            self.paths[man.name] = np.array([man.where(t)[0] for t in self.times])
            wanted -= 1

    def move(self, a, way):
        """From a along the way the attack takes, no faster than men run."""
        return self.steady(a + np.linspace(0, 1, len(self.times))[:, None] * way)

    def steady(self, path):
        """Nobody creeps: less than a slow jog is standing."""
        far = np.linalg.norm(path[-1] - path[0])
        if far < 1.2 or far / self.scene.end < 1.1:
            return np.repeat(path[:1], len(path), 0)
        share = np.minimum(self.times, self.stops) / self.scene.end
        return path[0] + (path[-1] - path[0]) * share[:, None]

    def add(self):
        scene, chance = self.scene, self.chance
        wanted = dict(zip("AD", scene.others))
        hero = scene.men.get(scene.key)
        if hero and not scene.touches and any(isinstance(part, Act) and part.motion.name.startswith("goal_") for part in hero.parts):
            return self.gather(wanted["A"])
        way = self.balls[-1] - self.balls[0]
        corner = abs(self.balls[0][0]) > 20 and self.balls[0][1] > 33
        centre = np.array([0, 28.5]) if corner else self.balls[0] * [.8, 1]
        way = way * 0 if corner else way * [.4, .8] * min(1, TOP_SPEED * scene.end / max(np.linalg.norm(way), 1e-6))
        spots = [centre + [x, z] for x in range(-18, 19, 3) for z in range(-9, 16, 3)]
        for _ in range(wanted["A"]):
            choices = []
            for spot in spots:
                a = spot + [chance.uniform(-1, 1), chance.uniform(-1, 1)]
                path = self.move(a, way * chance.uniform(.7, 1.15))
                path = path - [0, 1] * np.maximum(path[:, 1:] - 31, 0)
                if path[0][1] > 30 or not self.may_stand("A", a) or any(n[0] == "A" and np.linalg.norm(path - p, axis=1).min() < 4 for n, p in self.paths.items()):
                    continue
                choices.append((self.fits(path), -np.linalg.norm(a - self.balls[0]), path.tolist()))
            if not choices or max(choices)[0] < 0:
                break
            self.take("A", np.array(max(choices)[2]))
        self.mark(wanted)
        for _ in range(wanted["D"]):  # who has nobody to mark stands between ball and goal, or runs after it
            choices = []
            for far in (5, 8, 12, -5, -8):
                for lane in (-9, -5, 0, 5, 9):
                    to_goal = (GOAL - self.balls[0]) / max(np.linalg.norm(GOAL - self.balls[0]), 1)
                    a = (centre if corner else self.balls[0]) + to_goal * far + [lane, 0]
                    path = self.move(a, way * .8)
                    choices.append((self.fits(path) if self.may_stand("D", a) else -1, -abs(far), path.tolist()))
            if max(choices)[0] < 0:
                break
            self.take("D", np.array(max(choices)[2]))
        for keeper, end in (("DK", 1), ("AK", -1)):
            if keeper not in scene.men:
                man, line = Man(keeper), GOAL * end
                ball = self.balls.mean(0) - line
                far = np.linalg.norm(ball)
                place = line + ball / far * np.clip(far * .12, .9, 4.5)
                man.parts.append(Wait(0, MOTIONS["gk_idle"], place, heading(ball), scene.ball_roughly))
                scene.men[keeper] = man

    def mark(self, wanted):
        """A defender for each attacker without one: an arm's length away, towards the goal and a little towards the ball."""
        carrier = next((m.who for m in self.scene.touches if m.who != "ball"), None)
        free = [n for n in self.paths if n[0] == "A" and n not in ("AK", carrier)]
        free.sort(key=lambda n: np.linalg.norm(self.paths[n] - self.balls, axis=1).mean())
        for name in free:
            path = self.paths[name]
            if wanted["D"] <= 0:
                break
            if any(n[0] == "D" and np.linalg.norm(p - path, axis=1).mean() < 3.6 for n, p in self.paths.items()):
                continue
            to_goal = (GOAL - path) / np.linalg.norm(GOAL - path, axis=1)[:, None]
            to_ball = (self.balls - path) / np.maximum(np.linalg.norm(self.balls - path, axis=1)[:, None], 1)
            choices = [path + to_goal * near + to_ball * side for near, side in ((1.5, .5), (2.1, 0), (1.6, -.6), (2.6, .8), (.6, 1.5))]
            choices = [(self.fits(p, name), -i, p.tolist()) for i, p in enumerate(map(self.steady, choices))]
            best = max(choices)
            if best[0] >= 0 and self.may_stand("D", best[2][0]):
                self.take("D", np.array(best[2]))
                wanted["D"] -= 1
