"""Writes the game's tables below data/tables/, one line a row or a member, so that a change reads well.

A generator (make_<something>.py) keeps its design as plain tables and calls `rows` or `table`.
"""
import json
import pathlib

WIDTH = 160  # columns; a row of a wide table still stands on one line
DATA = pathlib.Path(__file__).resolve().parents[2] / "data" / "tables"


def _text(value, indent=""):
    """JSON for readers: what fits a line stays on one, the outermost object or array always opens up."""
    line = json.dumps(value, ensure_ascii=False)
    if not isinstance(value, (dict, list)) or not value or (indent and len(indent + line) <= WIDTH):
        return line
    inner = indent + "  "
    if isinstance(value, dict):
        parts = [json.dumps(key) + ": " + _text(part, inner) for key, part in value.items()]
        return "{\n" + ",\n".join(inner + part for part in parts) + "\n" + indent + "}"
    parts = [_text(part, inner) for part in value]
    if all(isinstance(part, (int, float)) for part in value):  # ten numbers a line
        parts = [", ".join(parts[start:start + 10]) for start in range(0, len(parts), 10)]
    return "[\n" + ",\n".join(inner + part for part in parts) + "\n" + indent + "]"


def write(path, text):
    path.parent.mkdir(parents=True, exist_ok=True)
    path.write_text(text, encoding="utf-8")


def remove(path):
    path.unlink()


def table(group, name, value):
    """One file that holds a whole table."""
    write(DATA / group / name, _text(value) + "\n")


def rows(group, pattern, values):
    """One file a row, named by its "id"; files of rows that are gone disappear."""
    names = {pattern % row["id"]: row for row in values}
    assert len(names) == len(values), f"{pattern}: an id stands twice"
    digits = pattern.replace("%d", "[0-9]*")
    for old in (DATA / group).glob(digits):
        if old.name not in names:
            remove(old)
    for name, row in names.items():
        table(group, name, row)


def lines(text):
    """The rows of a design table written as text: columns separated by "|", "#" begins a remark line."""
    for line in text.strip().splitlines():
        if line.strip() and not line.lstrip().startswith("#"):
            yield [cell.strip() for cell in line.split("|")]
