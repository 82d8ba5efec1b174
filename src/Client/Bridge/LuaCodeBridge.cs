using Client.Core;

namespace Client.Bridge;

/// <summary>
/// The operations through which scripts reach what has no types of its own for them. Each family has a file, and another below <c>Spare</c>
/// for those that only scripts of others call. An operation whose target isn't there does nothing and answers false, 0, empty or nil.
/// </summary>
public sealed partial class LuaCodeBridge : Singleton<LuaCodeBridge>;
