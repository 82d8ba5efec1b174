-- What the announcer says when something happens in a match: event, sound, whether it waits for its turn, delay in seconds.
local events = {
  { 1, "announcer_start", false, 0 },        -- a level begins
  { 2, "announcer_double", true, 0.3 },      -- two opponents in a row
  { 3, "announcer_triple", true, 0.3 },      -- three
  { 4, "announcer_duel", true, 0 },          -- only two are left, and they take their time
  { 5, "announcer_black_hole", false, 0 },   -- a black hole opens
  { 6, "crown", true, 0.2 },                 -- somebody gets a crown
  { 7, "announcer_first_blood", true, 0.2 }, -- the match's first kill
  { 9, "announcer_lead", true, 0 },          -- another leads, near the end
  { 10, "announcer_leave", true, 0 },        -- somebody leaves
  { 11, "announcer_hurry", true, 0 },        -- four are left after a while
  { 12, "announcer_hurry", true, 0 },        -- three are
}

CS.LuaCodeBridge.ClearAudioInfos()
for _, event in ipairs(events) do
  local number, name, waits, delay = unpack(event)
  CS.LuaCodeBridge.RegisterAudioInfo(number, "Sounds", name .. ".wav", waits and 1 or 0, delay)
end
