-- Piece numbers for old maps, which name their pieces like "theme/name". The C# code reads the table; there have been no such maps so far.
TBX = TBX or {}
TBX.OldComponentIndex_config = {
}
