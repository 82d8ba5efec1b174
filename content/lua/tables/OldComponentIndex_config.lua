-- The numbers of pieces that old maps call "theme/name". Maps of this game have always had numbers, so the table is empty.
TBX = TBX or {}
TBX.OldComponentIndex_config = {
}
