local Row = Component "UIPersonRow"

local states = { hub = "in the hub", room = "in a room", battle = "in a fight" }

function Row:Awake()
  self:OnClick("Invite", function() self.invite(self.person) end)
end

function Row:Show(person, invite)
  self.person, self.invite = person, invite
  self:SetText("Name", person.name)
  self:SetText("State", Utils.GetLangWords(states[person.state]))
  self:Get("Invite"):SetActive(person.state == "hub")
end
