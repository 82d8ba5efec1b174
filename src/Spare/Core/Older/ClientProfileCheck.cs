namespace Client.Core.Older;

/// <summary>A place for developers to hang a check on: the map editor's start button calls it.</summary>
public sealed class ClientProfileCheck : SceneSingleton<ClientProfileCheck>
{
    public static void Run()
    {
    }
}
