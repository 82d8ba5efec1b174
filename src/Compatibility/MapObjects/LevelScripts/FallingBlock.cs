namespace Client.MapObjects;

/// <summary>Falls after two real seconds, also in slow motion.</summary>
public sealed class TemplateSyncableMapObject : FallingBlock
{
    private const float Seconds = 2;

    protected override YieldInstruction Delay() => new WaitForSecondsRealtime(Seconds);
}

/// <summary>An empty template for new scripted objects.</summary>
public sealed class TemplateSyncableMapObject2 : SyncableMapObject;
