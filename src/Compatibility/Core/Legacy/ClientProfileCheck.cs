namespace Client.Core.Legacy;

/// <summary>Does nothing. Foreign scenes may contain it, with a button that calls it.</summary>
public sealed class ClientProfileCheck : SceneSingleton<ClientProfileCheck>
{
    public static void Run()
    {
    }
}
