-- What scripts can do with the world: create objects, move them, wait, and animate them with tweens. ./play --scene scripts
local Vector3, GameObject, PrimitiveType = EngineApi.Vector3, EngineApi.GameObject, EngineApi.PrimitiveType
local LuaCodeBridge = CS.LuaCodeBridge

local seats = {}
for text in ("#FF5D73 #4DA3FF #5BD65B #FFC53D #B06BFF #FF9440 #2EC4B6 #FF8AD0"):gmatch("%S+") do
  local _, color = EngineApi.ColorUtility.TryParseHtmlString(text, nil)
  seats[#seats + 1] = color
end

local function thing(kind, place, color)
  local made = GameObject.CreatePrimitive(kind)
  local shape = made:GetComponent(EngineApi.ShapeRenderer)
  shape.color, shape.outlineWidth = color, 2.5
  made.transform.position = place
  return made
end

-- Rises from the ground, falls back, and shrinks away.
local function throw(i)
  local ball = thing(i % 3 == 0 and PrimitiveType.Cube or PrimitiveType.Sphere, Vector3(0, 0.6, 0), seats[i % #seats + 1])
  local body = ball:AddComponent(EngineApi.Rigidbody)
  body.velocity = Vector3(0, 17, math.sin(i * 0.7) * 5)
  body.angularVelocity = Vector3(6, 0, 0)
  WaitForSeconds(3.5)
  Yield(LuaCodeBridge.DOScale(ball.transform, Vector3.zero, 0.25, EngineApi.Ease.InBack))
  GameObject.Destroy(ball)
end

for i = -4, 4 do
  local post = thing(PrimitiveType.Capsule, Vector3(1.5, -1, i * 1.9), seats[(i + 4) % #seats + 1])
  LuaCodeBridge.DOMove(post.transform, Vector3(1.5, 1, i * 1.9), 0.6, EngineApi.Ease.OutBack):SetDelay(0.1 * math.abs(i))
end

StartCoroutine(function()
  for i = 1, math.huge do
    StartCoroutine(throw, i)
    WaitForSeconds(0.12)
  end
end)
