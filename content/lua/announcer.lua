-- The announcer's sounds for the events of a match: event id, sound, whether it waits until the announcer is free, delay in seconds.
local events = {
  { 1, "announcer_start", false, 0 },        -- a level begins
  { 2, "announcer_double", true, 0.3 },      -- double kill
  { 3, "announcer_triple", true, 0.3 },      -- triple kill
  { 4, "announcer_duel", true, 0 },          -- only two players are left, and have been for a while
  { 5, "announcer_black_hole", false, 0 },   -- a black hole opens
  { 6, "crown", true, 0.2 },                 -- a player gets a crown
  { 7, "announcer_first_blood", true, 0.2 }, -- the match's first kill
  { 9, "announcer_lead", true, 0 },          -- another team takes the lead near the end
  { 10, "announcer_leave", true, 0 },        -- a player leaves the lobby or a race
  { 11, "announcer_hurry", true, 0 },        -- a level takes long, and four players are left
  { 12, "announcer_hurry", true, 0 },        -- a level takes long, and three players are left
}

CS.LuaCodeBridge.ClearAudioInfos()
for _, event in ipairs(events) do
  local event_id, sound, is_queued, delay = unpack(event)
  CS.LuaCodeBridge.RegisterAudioInfo(event_id, "Sounds", sound .. ".wav", is_queued and 1 or 0, delay)
end
