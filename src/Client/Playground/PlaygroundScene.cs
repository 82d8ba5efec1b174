using System.Reflection;
using Client.Core;

namespace Client.Playground;

/// <summary>
/// On a static method without parameters in this folder that builds a small scene to try one feature in: <c>./play --scene NAME</c> shows it.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class PlaygroundScene(string name, string about) : Attribute
{
    public string Name { get; } = name;

    public string About { get; } = about;

    /// <summary>All playground scenes of the game, in alphabetical order.</summary>
    public static IReadOnlyList<(PlaygroundScene Scene, Action Build)> All { get; } =
        [.. from type in TypeAssemblies.Types
            where type.Namespace == typeof(PlaygroundScene).Namespace
            from method in type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)
            let scene = method.GetCustomAttribute<PlaygroundScene>()
            where scene is not null
            orderby scene.Name
            select (scene, method.CreateDelegate<Action>())];

    /// <summary>Registers them with the scene manager.</summary>
    public static void RegisterAll()
    {
        foreach (var (scene, build) in All)
        {
            SceneManager.Register(scene.Name, build);
        }
    }
}
