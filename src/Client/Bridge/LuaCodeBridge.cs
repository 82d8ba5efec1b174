using Client.Core;

namespace Client.Bridge;

/// <summary>
/// Functions for scripts, for whatever they can't reach through bound types. Each group has a file, and another below <c>Compatibility</c> for functions that
/// only other people's scripts call. A function does nothing if the object that it works on doesn't exist, and returns false, 0, empty or nil.
/// </summary>
public sealed partial class LuaCodeBridge : Singleton<LuaCodeBridge>;
