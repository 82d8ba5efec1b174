namespace Client.Core;

/// <summary>Waits while a callback returns true.</summary>
public sealed class WaitForLambada(BoolFuncVoid? cb) : UserTypeWait
{
    public override bool Loop() => cb != null && cb();
}
