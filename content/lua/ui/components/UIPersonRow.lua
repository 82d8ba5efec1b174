local Row = Component "UIPersonRow"

local STATE_TEXTS = { hub = "in town", room = "in a room", battle = "in a match", busy = "busy just now" }

function Row:Awake()
  self:OnClick("Invite", function() self.on_pressed(self.person) end)
end

-- The button invites this person, or asks to join them if they are in a room that accepts players. can_join: whether the player can join rooms now.
function Row:Show(person, on_pressed, can_join)
  self.person, self.on_pressed = person, on_pressed
  self:SetText("Name", person.name)
  self:SetText("State", Translate(STATE_TEXTS[person.state]))
  local can_join_room = can_join and person.joins
  self:SetTranslatedText("Invite/Label", can_join_room and "Join" or "Invite")
  self:Get("Invite"):SetActive(can_join_room or person.state == "hub")
end
