/*
 * Gives script-binding tests a target whose answers reveal which member was reached. Overloads of
 * Pick, Take and Greet return distinct text, so a caller can tell them apart by result alone. Say
 * passes its text to the delegates gathered by Listen and dropped by Forget, then to the one held
 * in heard. Derived adds members to the inherited ones, and Unlisted counts calls in a static
 * field.
 */
using EngineApi.Lua;

namespace EngineApi.Tests.Lua;

/// <summary>A .NET type with most kinds of members that the binder tells apart.</summary>
public class Subject
{
    public const int Limit = 7;

    private Action<string>? _listeners;

    /// <summary>
    /// Static and writable, so a changed value outlasts the object and the test that set it.
    /// </summary>
    public static string shared = "all";

    public Action<string>? heard;

    public Subject()
    {
    }

    public Subject(string name, params string[] more) => this.name = name + string.Concat(more);

    public string name { get; set; } = "nobody";

    public float speed { get; set; } = 2.5f;

    /// <summary>
    /// Above 2^53, so a detour through double would turn it into 1234567890123456768.
    /// </summary>
    public long id { get; set; } = 1234567890123456789;

    public Vector3 place { get; set; } = new(1, 2, 3);

    public Rect area { get; set; } = new(1, 2, 3, 4);

    public Subject? friend { get; set; }

    public DayOfWeek day { get; set; }

    public int readOnly => 3;

    /// <summary>
    /// Stores into speed, which is where a written value can be read back.
    /// </summary>
    public int writeOnly { set => speed = value; }

    public List<string> tags { get; } = ["a", "b"];

    /// <summary>Scripts don't see events.</summary>
    public event Action? Hidden { add { } remove { } }

    [LuaHide]
    public void Secret()
    {
    }

    public void Nothing()
    {
    }

    public string Pick(int number) => "int";

    public string Pick(string text) => "text";

    public string Pick(Subject other) => "subject";

    public string Pick(int a, int b) => "two";

    /// <summary>
    /// Divide(7, 2) returns 3 and sets rest to 1; a zero b throws DivideByZeroException.
    /// </summary>
    public int Divide(int a, int b, out int rest)
    {
        rest = a % b;
        return a / b;
    }

    public bool Reach(float distance = 9, int layers = 1) => true;

    public bool Reach(out string what, float distance = 9, int layers = 1)
    {
        what = "wall";
        return true;
    }

    public void Double(ref float value) => value *= 2;

    public string Join(string between, params string[] parts) => string.Join(between, parts);

    /// <summary>
    /// Greet("Bo", 2) joins two copies of "hi Bo " and Trim drops the last space.
    /// </summary>
    public string Greet(string who = "you", int times = 1) => string.Concat(Enumerable.Repeat($"hi {who} ", times)).Trim();

    public string Greet(int times) => $"{times} times";

    public string Take(int[] numbers) => "numbers";

    public string Take(List<string> texts) => "texts";

    public string Take(Subject[] subjects) => "subjects";

    public int Sum(int[] numbers) => numbers.Sum();

    public int Call(Func<int, int> f, int value) => f(value);

    public void Listen(Action<string> f) => _listeners += f;

    /// <summary>
    /// Removal goes by delegate equality, so a delegate unequal to those given to Listen changes
    /// nothing.
    /// </summary>
    public void Forget(Action<string> f) => _listeners -= f;

    public void Say(string text)
    {
        _listeners?.Invoke(text);
        heard?.Invoke(text);
    }

    public string TypeName(Type type) => type.Name;

    public string Kind(object? anything) => anything?.GetType().Name ?? "nothing";

    public void Fail() => throw new InvalidOperationException("broken");

    public static int Twice(int value) => value * 2;

    // Subject.Asked(x) calls the first of these two, x:Asked() the second.
    public static string Asked(object? anything) => "type";

    public string Asked() => "object";
}

public sealed class Derived : Subject
{
    public string Pick(bool flag) => "flag";

    public int own => 1;
}

/// <summary>Not in any list of bound types: scripts can get such objects, but can't access their members.</summary>
public sealed class Unlisted
{
    public static int Touched;

    public void Touch() => Touched++;
}
