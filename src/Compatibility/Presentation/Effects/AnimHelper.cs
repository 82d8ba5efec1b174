using Client.Core;

namespace Client.Presentation;

/// <summary>Lets an animation call scripts at one of its frames.</summary>
public sealed class AnimHelper : ScriptBehaviour
{
    public void AniEnd(string functionName) => IScriptHost.Live?.CallGlobalFunction("ANIM_NOTIFY", functionName);
}
