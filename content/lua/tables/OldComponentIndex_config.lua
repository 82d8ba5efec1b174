-- What old maps call a piece ("theme/name") and the number that it has now.
TBX = TBX or {}
TBX.OldComponentIndex_config = {
}
