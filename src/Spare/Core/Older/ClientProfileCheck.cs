namespace Client.Core.Older;

/// <summary>Scenes of others may hold it, and a button there call it; there is nothing left to check.</summary>
public sealed class ClientProfileCheck : SceneSingleton<ClientProfileCheck>
{
    public static void Run()
    {
    }
}
