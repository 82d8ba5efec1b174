/*
 * Runs DestroyedObjectAnalyzer on a small class compiled in memory and counts its reports.
 * Operators such as ?. and ?? look at the bare reference and skip an overloaded ==, so they miss
 * an object that is destroyed but not null. Each case puts one expression into the class and says
 * whether it must be reported.
 */
using Analyzers;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;

namespace EngineApi.Tests;

public sealed class DestroyedObjectAnalyzerTests
{
    /// <summary>
    /// The runtime's own list of assembly paths lets the sample refer to EngineApi and the base
    /// library.
    /// </summary>
    private static readonly MetadataReference[] s_libraries =
    [
        .. ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!).Split(':').Select(static file => MetadataReference.CreateFromFile(file)),
    ];

    /// <summary>
    /// "_door is Transform" can fail only for null, as the field has that type already. _thing may
    /// hold another Component, so there the same pattern is a real type test.
    /// </summary>
    [Theory]
    [InlineData("_door is null", true)]
    [InlineData("_door is not { } found", true)]
    [InlineData("_door is Transform", true)]
    [InlineData("_door?.name", true)]
    [InlineData("_doors[0] ?? _door", true)]
    [InlineData("Kept ??= new GameObject().transform", true)]
    [InlineData("_picture.sprite?.name", true)]
    [InlineData("_door == null", false)]
    [InlineData("_door.Alive()?.name", false)]
    [InlineData("_thing is Transform", false)]
    [InlineData("_thing.GetComponent<Camera>()?.name", false)]
    [InlineData("Living?.name", false)]
    [InlineData("_text?.Length", false)]
    public async Task OnlyNullTestsThatMissDestroyedObjectsAreReported(string test, bool isReported)
    {
        var code = CSharpSyntaxTree.ParseText($$"""
            using EngineApi;
            class Level
            {
                Transform _door;
                Transform[] _doors;
                Component _thing;
                SpriteRenderer _picture;
                string _text;
                Transform Kept { get; set; }
                Transform Living => _door.Alive();
                object Test() => {{test}};
            }
            """);
        var compilation = CSharpCompilation.Create("level", [code], s_libraries, new CSharpCompilationOptions(OutputKind.DynamicallyLinkedLibrary));
        // An expression that doesn't compile might yield no report and so pass where none is
        // expected.
        Assert.DoesNotContain(compilation.GetDiagnostics(), static found => found.Severity == DiagnosticSeverity.Error);

        var reports = await compilation.WithAnalyzers([new DestroyedObjectAnalyzer()]).GetAnalyzerDiagnosticsAsync();
        Assert.Equal(isReported ? 1 : 0, reports.Length);
    }
}
