-- A question with one or two answers, or a cross to leave it open. See ui/dialogs.lua.
local Dialog = Panel "UIPanelDialog"

function Dialog:Awake()
  self:OnClick("Sheet/Buttons/Yes", function() self:Answer(self.choices.on_yes) end)
  self:OnClick("Sheet/Buttons/No", function() self:Answer(self.choices.on_no) end)
  self:OnClick("Sheet/Cross", self.Back)
end

function Dialog:Open(choices)
  self.choices = choices
  self:Say("Sheet/Title", choices.title or "")
  self:Say("Sheet/Detail", choices.detail or "")
  self:EvenLines()
  self:Say("Sheet/Buttons/Yes/Label", choices.yes or "Yes")
  self:Say("Sheet/Buttons/No/Label", choices.no or "")
  self:Get("Sheet/Buttons/No"):SetActive(choices.no ~= nil)
  self:Get("Sheet/Cross"):SetActive(choices.has_cross == true)
end

-- Two lines of about the same length read better than a long one and a last word.
function Dialog:EvenLines()
  local detail = self:Get("Sheet/Detail", EngineApi.UI.Text)
  local width = detail.rectTransform.rect.width
  if detail.preferredWidth > width and detail.preferredWidth < width * 1.5 then
    local spare = (width - detail.preferredWidth * 0.6) / 2
    detail.rectTransform.offsetMin = detail.rectTransform.offsetMin + EngineApi.Vector2.New(spare, 0)
    detail.rectTransform.offsetMax = detail.rectTransform.offsetMax - EngineApi.Vector2.New(spare, 0)
  end
end

function Dialog:Back()
  self:Answer(self.choices.on_leave)
end

function Dialog:Answer(callback)
  if not self.is_closing then
    self:Close()
    if callback then
      callback()
    end
  end
end
