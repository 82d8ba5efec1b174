namespace Client.MapObjects;

/// <summary>Falls after two real seconds, also in slow motion.</summary>
public sealed class TemplateSyncableMapObject : FallingBlock
{
    private const float Seconds = 2;

    protected override YieldInstruction Delay() => new WaitForSecondsRealtime(Seconds);
}

/// <summary>The blank page for a new scripted thing.</summary>
public sealed class TemplateSyncableMapObject2 : SyncableMapObject;
