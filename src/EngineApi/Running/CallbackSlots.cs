using System.Runtime.CompilerServices;

namespace EngineApi;

/// <summary>The hooks that are called in each frame or physics step, with the names of the methods.</summary>
internal enum FrameHook
{
    Update,
    LateUpdate,
    FixedUpdate,
}

/// <summary>A behavior's position in the list of each hook, counted from 1; 0 if the list doesn't contain the behavior.</summary>
[InlineArray(3)]
internal struct CallbackSlots
{
    private int _first;
}
