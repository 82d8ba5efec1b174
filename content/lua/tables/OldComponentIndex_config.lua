-- The names of pieces in old maps ("theme/name"), and their present numbers.
TBX = TBX or {}
TBX.OldComponentIndex_config = {
}
