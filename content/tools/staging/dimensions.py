"""The skeleton of the footballers and the dimensions of the pitch, read from the files of the tools that build the models."""
import json
import sys
from pathlib import Path

import numpy as np

TOOLS = Path(__file__).resolve().parent.parent
sys.path.insert(0, str(TOOLS / "figures"))
import build_figures  # noqa: E402

MOTION_FOLDER = TOOLS / "figures" / "motions"
FIGURE = build_figures.Figure(json.loads((TOOLS / "figures" / "figure.json").read_text()))
REST = np.array([FIGURE.joints[name][1] for name in FIGURE.names])
STADIUM = json.loads((TOOLS / "stadium" / "stadium.json").read_text())
HALF_WIDTH, HALF_LENGTH = STADIUM["pitch"]["half width"], STADIUM["pitch"]["half length"]
GOAL_WIDTH, GOAL_HEIGHT = STADIUM["goal"]["width"], STADIUM["goal"]["height"]
