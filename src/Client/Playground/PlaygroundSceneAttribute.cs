using System.Reflection;
using Client.Core;

namespace Client.Playground;

/// <summary>
/// Marks a static method without parameters in this namespace that builds a small scene to try out one feature: <c>./play --scene NAME</c> shows it.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class PlaygroundSceneAttribute(string name, string about) : Attribute
{
    public string Name { get; } = name;

    public string About { get; } = about;

    /// <summary>All playground scenes of the game, in alphabetical order.</summary>
    public static IReadOnlyList<(PlaygroundSceneAttribute Scene, Action Build)> All { get; } =
        [.. from type in TypeAssemblies.Types
            where type.Namespace == typeof(PlaygroundSceneAttribute).Namespace
            from method in type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)
            let scene = method.GetCustomAttribute<PlaygroundSceneAttribute>()
            where scene is not null
            orderby scene.Name
            select (scene, method.CreateDelegate<Action>())];

    /// <summary>Registers all playground scenes with the scene manager.</summary>
    public static void RegisterAll()
    {
        foreach (var (attribute, build) in All)
        {
            SceneManager.Register(attribute.Name, build);
        }
    }
}
