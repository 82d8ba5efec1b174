-- Piece numbers for maps that name their pieces like "theme/name". None are known, but the C# code expects the table.
TBX = TBX or {}
TBX.OldComponentIndex_config = {
}
