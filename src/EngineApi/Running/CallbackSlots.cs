using System.Runtime.CompilerServices;

namespace EngineApi;

/// <summary>What behaviours do in each frame, by the names of the methods.</summary>
internal enum FrameHook
{
    Update,
    LateUpdate,
    FixedUpdate,
}

/// <summary>Where a behaviour stands in the list of each hook, counted from 1; 0 for not at all.</summary>
[InlineArray(3)]
internal struct CallbackSlots
{
    private int _first;
}
