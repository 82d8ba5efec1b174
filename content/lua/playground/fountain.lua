-- What scripts can do with the world: create objects, move them, wait, and animate them with tweens. ./play --scene scripts
local Vector3, GameObject, PrimitiveType = EngineApi.Vector3, EngineApi.GameObject, EngineApi.PrimitiveType
local LuaCodeBridge = CS.LuaCodeBridge

local colors = {}
for text in ("#FF5D73 #4DA3FF #5BD65B #FFC53D #B06BFF #FF9440 #2EC4B6 #FF8AD0"):gmatch("%S+") do
  local _, color = EngineApi.ColorUtility.TryParseHtmlString(text, nil)
  colors[#colors + 1] = color
end

local function create_object(primitive, position, color)
  local object = GameObject.CreatePrimitive(primitive)
  local renderer = object:GetComponent(EngineApi.ShapeRenderer)
  renderer.color, renderer.outlineWidth = color, 2.5
  object.transform.position = position
  return object
end

-- Rises from the ground, falls back, and shrinks away.
local function throw(i)
  local object = create_object(i % 3 == 0 and PrimitiveType.Cube or PrimitiveType.Sphere, Vector3(0, 0.6, 0), colors[i % #colors + 1])
  local body = object:AddComponent(EngineApi.Rigidbody)
  body.velocity = Vector3(0, 17, math.sin(i * 0.7) * 5)
  body.angularVelocity = Vector3(6, 0, 0)
  WaitForSeconds(3.5)
  Yield(LuaCodeBridge.DOScale(object.transform, Vector3.zero, 0.25, EngineApi.Ease.InBack))
  GameObject.Destroy(object)
end

for i = -4, 4 do
  local post = create_object(PrimitiveType.Capsule, Vector3(1.5, -1, i * 1.9), colors[(i + 4) % #colors + 1])
  LuaCodeBridge.DOMove(post.transform, Vector3(1.5, 1, i * 1.9), 0.6, EngineApi.Ease.OutBack):SetDelay(0.1 * math.abs(i))
end

StartCoroutine(function()
  for i = 1, math.huge do
    StartCoroutine(throw, i)
    WaitForSeconds(0.12)
  end
end)
