using Client.Core;

namespace Client.Bridge;

/// <summary>
/// Functions for scripts, for whatever they can't reach through bound types. Those that only other people's scripts call are in the project
/// <c>Compatibility</c>. Most functions do nothing if the object that they work on doesn't exist, and return false, 0, empty or nil.
/// </summary>
public sealed partial class LuaCodeBridge : Singleton<LuaCodeBridge>;
