using Client.Core;

namespace Client.Presentation;

/// <summary>Lets an animation tell the scripts that it has come to a point.</summary>
public sealed class AnimHelper : ScriptBehaviour
{
    public void AniEnd(string functionName) => IScriptHost.Live?.CallGlobalFunction("ANIM_NOTIFY", functionName);
}
