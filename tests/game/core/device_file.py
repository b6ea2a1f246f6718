"""Reads and writes an encrypted text file of the game. Doesn't use the game's code, so that tests can check the file
format.

device_file.py read FILE PASSPHRASE
device_file.py write FILE PASSPHRASE TEXT
"""
import hashlib
import os
import struct
import subprocess
import sys


def cipher(mode, passphrase, salt, data):
    key = hashlib.pbkdf2_hmac("sha1", passphrase.encode(), salt, 1000, 48)
    command = ["openssl", "enc", mode, "-aes-256-cbc", "-K", key[:32].hex(), "-iv", key[32:].hex()]
    return subprocess.run(command, input=data, stdout=subprocess.PIPE, check=True).stdout


# The data consists of this head, the length of the text, the text itself and an end mark.
HEAD = bytes.fromhex("0001000000ffffffff01000000000000000601000000")
END = b"\x0b"


def read(path, passphrase):
    content = open(path, "rb").read()
    magic, version, length, compression = struct.unpack_from("<4siiB", content)
    assert (magic, version, length, compression) == (b"DATA", 1, len(content) - 32, 0)

    decrypted = cipher("-d", passphrase, content[24:32], content[32:])
    check, data = decrypted[:32], decrypted[32:]
    assert hashlib.sha256(data).digest() == check
    assert data.startswith(HEAD) and data.endswith(END)

    # Each byte of the length contains seven bits, lowest first. The highest bit is set if more bytes follow.
    length = 0
    at = len(HEAD)
    for shift in range(0, 35, 7):
        length |= (data[at] & 0x7F) << shift
        at += 1
        if data[at - 1] < 0x80:
            break

    assert at + length + len(END) == len(data)
    return data[at:-1].decode()


def write(path, passphrase, text):
    text = text.encode()
    length = b""
    rest = len(text)
    while rest >= 0x80:
        length += bytes([rest & 0x7F | 0x80])
        rest >>= 7
    data = HEAD + length + bytes([rest]) + text + END

    salt = os.urandom(8)
    encrypted = cipher("-e", passphrase, salt, hashlib.sha256(data).digest() + data)
    with open(path, "wb") as file:
        file.write(struct.pack("<4siiB11x", b"DATA", 1, len(encrypted), 0) + salt + encrypted)


if sys.argv[1] == "read":
    print(read(*sys.argv[2:4]))
else:
    write(*sys.argv[2:5])
