namespace Client.MapObjects;

/// <summary>Falls two real seconds after a character has touched it, also in slow motion.</summary>
public sealed class TemplateSyncableMapObject : FallingBlock
{
    private const float Seconds = 2;

    protected override YieldInstruction CreateDelay() => new WaitForSecondsRealtime(Seconds);
}

/// <summary>Adds nothing to its base class: an example for new objects in levels.</summary>
public sealed class TemplateSyncableMapObject2 : SyncableMapObject;
