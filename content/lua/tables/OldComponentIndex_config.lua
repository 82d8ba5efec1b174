-- Piece numbers for old maps, which name their pieces like "25/48". None are known, but the C# code expects the table.
TBX = TBX or {}
TBX.OldComponentIndex_config = {
}
