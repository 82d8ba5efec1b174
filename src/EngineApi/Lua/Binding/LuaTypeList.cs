using System.Reflection;

namespace EngineApi.Lua;

/// <summary>
/// Parses a list of types for scripts, one a line: the name under which scripts find the type, a colon, and the members that they see. * stands for all
/// public ones, name! for a read-only one, name~ for a static one that mustn't affect the game: calls do nothing, and only scripts of the same Lua state see
/// the values that they set. A line that begins with two blanks continues the one before. After <c>[Module]</c> come names of types that show all their
/// members and are in that module. <c>A_B</c> means <c>A&lt;B&gt;</c>; after <c>Name =</c> comes the type's full name in .NET.
/// <c>Name += Other</c>: a type that is already listed also shows the static members of another one, and its objects the extension methods.
/// </summary>
internal sealed class LuaTypeList(LuaTypes types, Assembly assembly)
{
    private readonly ILookup<string, Type> _byName = assembly.GetExportedTypes().Where(static type => !type.IsNested).ToLookup(static type => type.Name);

    public void Add(string text)
    {
        var module = "";
        foreach (var line in text.Replace("\n  ", " ").Split('\n').Where(static line => line.Length > 0 && line[0] != '#'))
        {
            if (line[0] == '[')
            {
                module = line.Trim('[', ']');
            }
            else if (line.Split(" += ") is [var extended, var extras])
            {
                types.AddStaticMembers(extended, Find(extras)!);
            }
            else if (line.IndexOf(':') is > 0 and var colon)
            {
                var members = line[(colon + 1)..].Trim();
                Add(line[..colon], members == "*" ? null : members);
            }
            else
            {
                foreach (var name in line.Split(' ', StringSplitOptions.RemoveEmptyEntries))
                {
                    Add($"{module}.{name}", null);
                }
            }
        }
    }

    private void Add(string name, string? members)
    {
        var parts = name.Split(" = ");
        if ((parts.Length > 1 ? Type.GetType(parts[1]) : Find(name[(name.LastIndexOf('.') + 1)..])) is not { } type)
        {
            throw new LuaException($"Type list for scripts: {name} not found.");
        }
        types.Add(type, parts[0], members);
        // Includes nested types; if only some members are listed, just the enumerations and delegates.
        foreach (var nested in type.GetNestedTypes().Where(nested => members is null || nested.IsEnum || nested.IsSubclassOf(typeof(Delegate))))
        {
            types.Add(nested, $"{parts[0]}.{nested.Name}");
        }
    }

    private Type? Find(string name)
    {
        if (_byName[name].FirstOrDefault() is { } type)
        {
            return type;
        }
        var underscore = name.IndexOf('_');
        return underscore > 0 && _byName[name[..underscore] + "`1"].FirstOrDefault() is { } open && Find(name[(name.LastIndexOf('_') + 1)..]) is { } argument
            ? open.MakeGenericType(argument)
            : null;
    }
}
