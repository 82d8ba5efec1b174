/*
 * Checks by reflection on the client's assembly that SpareAttribute marks the parts that nothing
 * uses, and no others. NamedWords collects words from content, scripts and program files; Reach
 * starts from the parts with such names and follows what they use until nothing new turns up; the
 * test then compares the result with the marks. PartOf turns types and members into the string
 * keys that all these steps share. UsedBy and Mentioned find the uses in attributes, signatures,
 * local variables and IL.
 */
using System.CodeDom.Compiler;
using System.Reflection;
using System.Reflection.Emit;
using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;
using Client.Bridge;
using Client.Data;

namespace Client.Tests;

/// <summary>
/// Live code bears no <see cref="SpareAttribute"/>, and all else does. Alive is what content or the program's own few files name, what a
/// playground scene shows, and whatever these use in turn. Types count as a whole, but for the two that are collections for scripts.
/// </summary>
public sealed partial class SpareTests
{
    /// <summary>
    /// Private members are included because their code uses other parts too. Inherited ones are
    /// left out, as they are met at the type that declares them.
    /// </summary>
    private const BindingFlags Declared =
        BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly;

    private static readonly Type[] Collections = [typeof(LuaCodeBridge), typeof(DevConfig)];

    /// <summary>
    /// Keyed by the signed 16-bit value: ret is 0x2A and so 42, while the two-byte ceq, FE 01, is
    /// -511.
    /// </summary>
    private static readonly Dictionary<short, OpCode> Codes =
        typeof(OpCodes).GetFields().Select(static field => (OpCode)field.GetValue(null)!).ToDictionary(static code => code.Value);

    [Fact]
    public void SparePartsAreMarkedAndNothingElseIs()
    {
        var types = typeof(DevConfig).Assembly.GetTypes();
        var alive = Reach(types, NamedWords());
        var members = Collections.SelectMany(static type => type.GetMembers(Declared)).Where(static member => IsPublic(member));
        // A part is wrong if its mark and its use agree: marked and alive, or unmarked and not
        // alive. One mark is enough for a group, so a mark on a property also covers its
        // accessors, and one on a method its overloads. Nested types are skipped, as they count
        // with their outermost type.
        var wrong = types.Where(static type => !type.IsNested && type != typeof(SpareAttribute) && !IsGenerated(type)).Concat(members)
            .GroupBy(static member => PartOf(member))
            .Where(part => part.Any(static member => member.IsDefined(typeof(SpareAttribute), false)) == alive.Contains(part.Key))
            .Select(part => alive.Contains(part.Key) ? $"{part.Key} is used, so it isn't spare" : $"{part.Key} is used by nothing: mark it [Spare], or take it out");
        Assert.Empty(wrong);
    }

    /// <summary>Follows the compiled code from all that has a name among the words.</summary>
    private static HashSet<string> Reach(Type[] types, HashSet<string> words)
    {
        // Nested types are dropped from the members because GetTypes already lists them.
        var uses = types.SelectMany(static type => type.GetMembers(Declared).Where(static member => member is not Type).Append(type))
            .ToLookup(static member => PartOf(member), static member => UsedBy(member));
        // The word compared is what follows the last dot, without the generic suffix:
        // "A.B.Cache`1" is looked up as "Cache".
        HashSet<string> alive = [.. uses.Select(static part => part.Key).Where(part => words.Contains(part[(part.LastIndexOf('.') + 1)..].Split('`')[0])),
            .. types.Where(static type => type.Namespace == typeof(Client.Playground.PlaygroundScene).Namespace).Select(static type => PartOf(type))];
        var next = new Stack<string>(alive);
        while (next.TryPop(out var part))
        {
            // Add returns false for a part that is already known, so each is pushed once and
            // circular uses come to an end. Parts of other assemblies have no entry in the lookup,
            // which then gives an empty sequence.
            foreach (var used in uses[part].SelectMany(static used => used).SelectMany(static used => PartsIn(used)).Where(alive.Add))
            {
                next.Push(used);
            }
        }
        return alive;
    }

    /// <summary>All words of content and of the files that the program itself consists of, without comments and translations.</summary>
    private static HashSet<string> NamedWords()
    {
        var content = ContentFiles.FindBasePath();
        var scripts = Directory.EnumerateFiles(Path.Combine(content, "../src/Client/Community"), "*.lua", SearchOption.AllDirectories);
        var program = Directory.EnumerateFiles(Path.Combine(content, "../src/Desktop"), "*.cs");
        HashSet<string> words = [];
        foreach (var file in Directory.EnumerateFiles(content, "*", SearchOption.AllDirectories).Concat(scripts).Concat(program))
        {
            words.Add(Path.GetFileNameWithoutExtension(file));
            // The exclusion of languages holds for all these extensions, as the whole pattern is
            // tested before the &&. Such files still add their names above.
            if (Path.GetExtension(file) is ".lua" or ".template" or ".scene" or ".asset" or ".controller" or ".cs" && !file.Contains("/languages/"))
            {
                // Comments go first, or a part that is merely mentioned in one would count as
                // alive.
                words.UnionWith(Word().Matches(Comment().Replace(File.ReadAllText(file), "")).Select(static word => word.Value));
            }
        }
        return words;
    }

    /// <summary>
    /// Lists what a member refers to. Properties give just their attributes here, since their
    /// accessors come as methods of the same part.
    /// </summary>
    private static IEnumerable<MemberInfo?> UsedBy(MemberInfo member)
    {
        var attributes = member.GetCustomAttributesData().Select(static attribute => attribute.AttributeType);
        return attributes.Concat<MemberInfo?>(member switch
        {
            Type type => type.GetInterfaces().Append(type.BaseType),
            FieldInfo field => [field.FieldType],
            MethodBase method => [.. method.GetParameters().Select(static parameter => parameter.ParameterType), (method as MethodInfo)?.ReturnType,
                .. method.GetMethodBody()?.LocalVariables.Select(static local => local.LocalType) ?? [], .. Mentioned(method)],
            _ => [],
        });
    }

    /// <summary>What the compiled steps of a method name. To set a value isn't to use it.</summary>
    private static IEnumerable<MemberInfo?> Mentioned(MethodBase method)
    {
        var steps = method.GetMethodBody()?.GetILAsByteArray() ?? [];
        // Tokens in generic code may refer to type parameters, which can be resolved only with the
        // arguments of the type and method around them.
        var (ofType, own) = (method.DeclaringType!.GetGenericArguments(), method.IsGenericMethod ? method.GetGenericArguments() : []);
        for (var at = 0; at < steps.Length;)
        {
            // The byte 0xFE announces a two-byte code; any other byte is a code by itself.
            var code = Codes[steps[at] == 0xFE ? (short)(0xFE00 | steps[at + 1]) : steps[at]];
            at += code.Size;
            // Stsfld stores to a static field. Stores to instance fields, stfld, still count as
            // uses.
            if (code.OperandType is OperandType.InlineMethod or OperandType.InlineField or OperandType.InlineType or OperandType.InlineTok
                && code != OpCodes.Stsfld)
            {
                yield return method.Module.ResolveMember(BitConverter.ToInt32(steps, at), ofType, own);
            }
            // Skips the operand. A wrong size would make the loop read operand bytes as codes. A
            // switch holds a count and then four bytes for each target, so three targets take 4 +
            // 4 * 3 = 16 bytes.
            at += code.OperandType switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + 4 * BitConverter.ToInt32(steps, at),
                _ => 4,
            };
        }
    }

    /// <summary>The member's own part, and those of all types that it is made with.</summary>
    private static IEnumerable<string> PartsIn(MemberInfo? member) => member switch
    {
        null or Type { IsGenericParameter: true } => [],
        Type { HasElementType: true } type => PartsIn(type.GetElementType()),
        Type type => type.GetGenericArguments().SelectMany(static argument => PartsIn(argument)).Append(PartOf(type)),
        _ => PartsIn(member.DeclaringType).Concat((member as MethodInfo)?.GetGenericArguments().SelectMany(static argument => PartsIn(argument)) ?? [])
            .Append(PartOf(member)),
    };

    /// <summary>The outermost type, and in a collection the member: closures and accessors belong to the one that they were made for.</summary>
    private static string PartOf(MemberInfo member)
    {
        var type = member as Type ?? member.DeclaringType!;
        var name = member is Type ? "" : member.Name;
        while (type.DeclaringType is { } outer)
        {
            // A lambda in a closure class keeps its own name, such as "<Load>b__0", from which
            // MemberName takes "Load". An iterator's class, such as "<Load>d__5", carries the
            // method's name itself, so the type's name replaces that of its member.
            name = type.Name.StartsWith("<>", StringComparison.Ordinal) ? name : type.Name;
            type = outer;
        }
        var whole = $"{type.Namespace}.{type.Name}";
        // Constructors, named .ctor and .cctor, don't match and so count with the collection as a
        // whole, as does the type with its empty name.
        return Collections.Contains(type) && MemberName().Match(name).Groups[1].Value is { Length: > 0 } part ? $"{whole}.{part}" : whole;
    }

    /// <summary>
    /// A property counts as public by its getter. Constructors, events and nested types fall to the
    /// last case and aren't judged.
    /// </summary>
    private static bool IsPublic(MemberInfo member) => member switch
    {
        MethodInfo method => method.IsPublic,
        FieldInfo field => field.IsPublic,
        PropertyInfo property => property.GetMethod?.IsPublic == true,
        _ => false,
    };

    /// <summary>
    /// Generated types are exempt from the check for marks, but Reach still follows what they use.
    /// </summary>
    private static bool IsGenerated(Type type) => type.IsDefined(typeof(CompilerGeneratedAttribute)) || type.IsDefined(typeof(GeneratedCodeAttribute))
        || type.Namespace?.StartsWith("Client.Data.Tables", StringComparison.Ordinal) == true;

    [GeneratedRegex(@"\w+")]
    private static partial Regex Word();

    /// <summary>
    /// Cuts from // or -- to the end of the line, but from # only where it is the first character
    /// after white space.
    /// </summary>
    [GeneratedRegex(@"(?:^\s*#|//|--).*", RegexOptions.Multiline)]
    private static partial Regex Comment();

    [GeneratedRegex(@"^(?:[gs]et_|<)?(\w+)")]
    private static partial Regex MemberName();
}
