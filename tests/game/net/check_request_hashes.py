"""Checks the hashes of recorded requests with an implementation that is independent of the game's code.

check_request_hashes.py FILE KEY

FILE contains one JSON object per line, with the "address", "headers" and "body" of a request as received by the
server. KEY is the deployment setting "requestKey". Exits with 1 if a hash is wrong or FILE contains no requests.
"""
import hashlib
import json
import re
import sys

wrong = count = 0
for line in open(sys.argv[1], encoding="utf-8"):
    request = json.loads(line)
    headers = {name.lower(): value for name, value in request["headers"].items()}
    parts = [re.sub(r"^[a-z]+://[^/]*", "", request["address"]), request["body"]]
    if "x-oxu-sessionid" in headers:
        parts.append(headers["x-oxu-sessionid"])
    expected = hashlib.sha256(" ".join(parts + [sys.argv[2]]).encode("utf-8")).hexdigest()
    count += 1
    if headers.get("x-oxu-requesthash") != expected:
        wrong += 1
        print("wrong hash:", request["address"])
print(count, "requests,", wrong, "wrong")
sys.exit(wrong > 0 or count == 0)
