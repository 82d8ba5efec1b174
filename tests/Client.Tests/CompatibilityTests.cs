using System.CodeDom.Compiler;
using System.Reflection;
using System.Reflection.Emit;
using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;
using Client.Community;
using Client.Core;
using Client.Data;
using Client.Playground;
using Client.Presentation;
using Client.Script;

namespace Client.Tests;

/// <summary>
/// Types that the game doesn't use must be in the project <c>Compatibility</c>, and so must unused members of the script APIs. "Part" stands for a type, or
/// for a member of these APIs. It counts as used if content or the program in <c>src/Desktop</c> names it, if a playground scene shows it, or if another used
/// part needs it.
/// </summary>
public sealed partial class CompatibilityTests : GameTest
{
    private const BindingFlags Declared =
        BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly;

    /// <summary>Types with members in both projects: <c>Utils</c> and <c>UtilsExtras</c>, for example.</summary>
    private static readonly Type[] s_scriptApis = [.. from extras in typeof(CompatibilityTypes).Assembly.GetTypes()
                                                      where !extras.IsNested && extras.Name.EndsWith("Extras", StringComparison.Ordinal)
                                                      from type in new[] { extras, typeof(DevConfig).Assembly.GetType(extras.FullName![..^6])! }
                                                      select type];

    private static readonly Dictionary<short, OpCode> s_opCodes =
        typeof(OpCodes).GetFields().Select(static field => (OpCode)field.GetValue(null)!).ToDictionary(static code => code.Value);

    [Fact]
    public void UnusedTypesAreInCompatibilityProject()
    {
        var types = typeof(DevConfig).Assembly.GetTypes().Where(static type => !type.IsNested && !IsGenerated(type)).ToArray();
        var members = GetApiMembers().Where(static member => member.Module == typeof(DevConfig).Module).Select(static member => GetPart(member)).Distinct();
        var uses = FindUses();
        var playground = types.Where(static type => type.Namespace == typeof(PlaygroundSceneAttribute).Namespace).Select(static type => GetPart(type));
        var reachable = FindReachable(uses, [.. FindNamedInContentOrProgram(), .. playground]);
        Assert.Empty(members.Concat(types.Where(static type => !HasOnlyConstants(type)).Select(static type => GetPart(type))).Except(reachable)
            .Select(static part => $"{part} is used by nothing: move it to src/Compatibility, or remove it"));
    }

    [Fact]
    public void GameDoesNotUseCompatibilityTypes()
    {
        var compatibilityOnly = typeof(CompatibilityTypes).Assembly.GetTypes().Where(static type => !type.IsNested && type != typeof(CompatibilityTypes))
            .Concat(GetApiMembers().Where(static member => member.Module == typeof(CompatibilityTypes).Module)).Select(static member => GetPart(member));
        Assert.Empty(FindNamedInContentOrProgram().Intersect(compatibilityOnly)
            .Select(static part => $"{part} is in src/Compatibility, but content or src/Desktop uses it"));
    }

    /// <summary>One example each for templates, scripts, plug-ins and the playground.</summary>
    [Fact]
    public void LookupsByNameFindCompatibilityTypes()
    {
        Assert.Equal(typeof(FollowX), ComponentTypes.Find(nameof(FollowX)));
        Assert.True(ScriptBinder.Types.Has(typeof(MoveTo)));
        Assert.True(LuaManager.Types.Has(typeof(GifImage)));
        Assert.Contains(PlaygroundSceneAttribute.All, static scene => scene.Scene.Name == "movers");
    }

    /// <summary>Follows the references in the compiled code.</summary>
    private static HashSet<string> FindReachable(ILookup<string, IEnumerable<MemberInfo?>> uses, HashSet<string> from)
    {
        HashSet<string> reachable = [.. from];
        var next = new Stack<string>(reachable);
        while (next.TryPop(out var part))
        {
            foreach (var used in uses[part].SelectMany(static used => used).SelectMany(static used => GetParts(used)).Where(reachable.Add))
            {
                next.Push(used);
            }
        }
        return reachable;
    }

    private static ILookup<string, IEnumerable<MemberInfo?>> FindUses() => typeof(DevConfig).Assembly.GetTypes()
        .SelectMany(static type => type.GetMembers(Declared).Where(static member => member is not Type).Append(type))
        .ToLookup(static member => GetPart(member), static member => FindUsedMembers(member));

    private static HashSet<string> FindNamedInContentOrProgram()
    {
        var content = ContentFiles.FindBasePath();
        var scripts = Directory.EnumerateFiles(Path.Combine(content, "../src/Client/Community"), "*.lua", SearchOption.AllDirectories);
        var inContent = FindWords(Directory.EnumerateFiles(content, "*", SearchOption.AllDirectories).Concat(scripts));
        var inProgram = FindWords(Directory.EnumerateFiles(Path.Combine(content, "../src/Desktop"), "*.cs"));
        // The program doesn't use the type Config, but a folder of this name.
        var types = TypeAssemblies.Types.Where(static type => !type.IsNested && type != typeof(Client.Data.Config)).Where(type => inProgram.Contains(GetName(type))
            || inContent.Contains(GetName(type)) && IsKnownToContent(type));
        var members = GetApiMembers().Where(member => inContent.Contains(member.Name) || inProgram.Contains(member.Name));
        return [.. types.Concat(members).Select(static member => GetPart(member))];
    }

    private static IEnumerable<MemberInfo> GetApiMembers() =>
        s_scriptApis.SelectMany(static type => type.GetMembers(Declared)).Where(static member => IsPublic(member));

    /// <summary>Excludes types that content can't refer to: there their names are just ordinary words.</summary>
    private static bool IsKnownToContent(Type type) => type.IsSubclassOf(typeof(ConfigBase)) || ComponentTypes.Find(type.Name) == type
        || ScriptBinder.Types.Has(type) || LuaManager.Types.Has(type);

    private static string GetName(Type type) => type.Name.Split('`')[0];

    /// <summary>The compiler copies the values of constants, so that the compiled code has no reference to them.</summary>
    private static bool HasOnlyConstants(Type type) =>
        type.GetMembers(Declared) is { Length: > 0 } members && members.All(static member => member is FieldInfo { IsLiteral: true });

    /// <summary>File names, and words in scripts, templates and the like. Names of .asset files don't count: a file may exist without being read.</summary>
    private static HashSet<string> FindWords(IEnumerable<string> files)
    {
        HashSet<string> words = [];
        foreach (var file in files)
        {
            if (Path.GetExtension(file) != ".asset")
            {
                words.Add(Path.GetFileNameWithoutExtension(file));
            }
            if (Path.GetExtension(file) is ".lua" or ".template" or ".scene" or ".asset" or ".controller" or ".cs" && !file.Contains("/languages/"))
            {
                words.UnionWith(Word().Matches(Comment().Replace(File.ReadAllText(file), "")).Select(static word => word.Value));
            }
        }
        return words;
    }

    private static IEnumerable<MemberInfo?> FindUsedMembers(MemberInfo member)
    {
        var attributes = member.GetCustomAttributesData().Select(static attribute => attribute.AttributeType);
        return attributes.Concat<MemberInfo?>(member switch
        {
            Type type => type.GetInterfaces().Append(type.BaseType),
            FieldInfo field => [field.FieldType],
            MethodBase method => [.. method.GetParameters().Select(static parameter => parameter.ParameterType), (method as MethodInfo)?.ReturnType,
                .. method.GetMethodBody()?.LocalVariables.Select(static local => local.LocalType) ?? [], .. FindReferences(method)],
            _ => [],
        });
    }

    /// <summary>The members that a method's compiled code refers to. Setting the first value of a static field doesn't count as using it.</summary>
    private static IEnumerable<MemberInfo?> FindReferences(MethodBase method)
    {
        var bytes = method.GetMethodBody()?.GetILAsByteArray() ?? [];
        var (typeArguments, methodArguments) = (method.DeclaringType!.GetGenericArguments(), method.IsGenericMethod ? method.GetGenericArguments() : []);
        for (var offset = 0; offset < bytes.Length;)
        {
            var code = s_opCodes[bytes[offset] == 0xFE ? (short)(0xFE00 | bytes[offset + 1]) : bytes[offset]];
            offset += code.Size;
            if (code.OperandType is OperandType.InlineMethod or OperandType.InlineField or OperandType.InlineType or OperandType.InlineTok
                && !(code == OpCodes.Stsfld && method is ConstructorInfo))
            {
                yield return method.Module.ResolveMember(BitConverter.ToInt32(bytes, offset), typeArguments, methodArguments);
            }
            offset += code.OperandType switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + 4 * BitConverter.ToInt32(bytes, offset),
                _ => 4,
            };
        }
    }

    /// <summary>The part that contains the member, and those of all its type arguments.</summary>
    private static IEnumerable<string> GetParts(MemberInfo? member) => member switch
    {
        null or Type { IsGenericParameter: true } => [],
        Type { HasElementType: true } type => GetParts(type.GetElementType()),
        Type type => type.GetGenericArguments().SelectMany(static argument => GetParts(argument)).Append(GetPart(type)),
        _ => GetParts(member.DeclaringType).Concat((member as MethodInfo)?.GetGenericArguments().SelectMany(static argument => GetParts(argument)) ?? [])
            .Append(GetPart(member)),
    };

    /// <summary>The outermost type; in a script API the member itself, to which its closures and accessors belong.</summary>
    private static string GetPart(MemberInfo member)
    {
        var type = member as Type ?? member.DeclaringType!;
        var name = member is Type ? "" : member.Name;
        while (type.DeclaringType is { } outer)
        {
            name = type.Name.StartsWith("<>", StringComparison.Ordinal) ? name : type.Name;
            type = outer;
        }
        var fullName = $"{type.Namespace}.{type.Name}";
        return s_scriptApis.Contains(type) && MemberName().Match(name).Groups[1].Value is { Length: > 0 } part ? $"{fullName}.{part}" : fullName;
    }

    private static bool IsPublic(MemberInfo member) => member switch
    {
        MethodInfo method => method.IsPublic,
        FieldInfo field => field.IsPublic,
        PropertyInfo property => property.GetMethod?.IsPublic == true,
        _ => false,
    };

    private static bool IsGenerated(Type type) => type.IsDefined(typeof(CompilerGeneratedAttribute)) || type.IsDefined(typeof(GeneratedCodeAttribute));

    [GeneratedRegex(@"\w+")]
    private static partial Regex Word();

    [GeneratedRegex(@"(?:^\s*#|//|--).*", RegexOptions.Multiline)]
    private static partial Regex Comment();

    [GeneratedRegex(@"^(?:[gs]et_|<)?(\w+)")]
    private static partial Regex MemberName();
}
