using Client.Core;

namespace Client.Match;

/// <summary>Keeps the things of a battle alike on all machines. One in each battle scene.</summary>
public sealed partial class MultiPlayerMgr : SceneSingleton<MultiPlayerMgr>;
