/*
 * Looks up the engine's base type once per compilation and then passes each operation that can
 * hide a null test to Check. Check picks the tested operand and the operator's text, strips
 * implicit conversions and reports the operand if IsStored and IsEngineObject both hold. Nothing
 * is kept between calls, which concurrent execution relies on.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Analyzers;

/// <summary>
/// Finds stored engine objects that are compared with null by the language itself: they may have been destroyed since, and only the engine's own operator
/// detects that. Fields, elements and automatic properties count as stored, but not local variables or the results of methods.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class DestroyedObjectAnalyzer : DiagnosticAnalyzer
{
    /// <summary>
    /// Check fills {0} with the source text of the tested expression and {1} with the operator.
    /// </summary>
    private static readonly DiagnosticDescriptor s_rule = new(
        "TC0001",
        "A destroyed object passes this null check",
        "'{0}' may have been destroyed, which '{1}' doesn't notice: compare with == or !=, or call {0}.Alive()",
        "Engine",
        DiagnosticSeverity.Warning,
        isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics { get; } = ImmutableArray.Create(s_rule);

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterCompilationStartAction(static start =>
        {
            // Without this type in the compilation there is nothing to find, so no action is
            // registered and the analyzer costs next to nothing.
            if (start.Compilation.GetTypeByMetadataName("EngineApi.Object") is not { } engineObject)
            {
                return;
            }
            // These kinds and the cases in Check belong together: a case whose kind isn't listed
            // is never reached, and a kind without a case is ignored.
            start.RegisterOperationAction(
                operation => Check(operation, engineObject),
                OperationKind.IsPattern,
                OperationKind.IsType,
                OperationKind.ConditionalAccess,
                OperationKind.Coalesce,
                OperationKind.CoalesceAssignment);
        });
    }

    private static void Check(OperationAnalysisContext context, INamedTypeSymbol engineObject)
    {
        // Testing a value for its own static type is only a null test, so for a field of type
        // Door, "door is Door" counts, but "door is IronDoor" doesn't. Unmatched operations leave
        // the operand null and end without a report.
        var (tested, operatorText) = context.Operation switch
        {
            IConditionalAccessOperation access => (access.Operation, "?."),
            ICoalesceOperation coalesce => (coalesce.Value, "??"),
            ICoalesceAssignmentOperation assignment => (assignment.Target, "??="),
            IIsPatternOperation test when IsNullTest(test.Pattern) => (test.Value, "is"),
            IIsTypeOperation test when SymbolEqualityComparer.Default.Equals(test.TypeOperand, test.ValueOperand.Type) => (test.ValueOperand, "is"),
            _ => (null, ""),
        };
        // An implicit conversion, such as one to a base class, wraps the field reference and would
        // hide it from IsStored. Explicit casts are left in place, so an operand behind one isn't
        // reported.
        while (tested is IConversionOperation { IsImplicit: true } conversion)
        {
            tested = conversion.Operand;
        }
        // IsStored has to see the operand without its conversions, and the type tested is that of
        // the stored value, not of the conversion's result.
        if (tested is not null && IsStored(tested) && IsEngineObject(tested.Type, engineObject))
        {
            context.ReportDiagnostic(Diagnostic.Create(s_rule, tested.Syntax.GetLocation(), tested.Syntax.ToString(), operatorText));
        }
    }

    /// <summary>
    /// Whether a pattern tests for null, as "is null" and "is { }" do. Tests for another type are fine: a destroyed object still has its type.
    /// </summary>
    private static bool IsNullTest(IPatternOperation pattern) => pattern switch
    {
        INegatedPatternOperation not => IsNullTest(not.Pattern),
        IConstantPatternOperation constant => constant.Value.ConstantValue is { HasValue: true, Value: null },
        IRecursivePatternOperation recursive => SymbolEqualityComparer.Default.Equals(recursive.MatchedType, recursive.InputType),
        IDeclarationPatternOperation declaration => SymbolEqualityComparer.Default.Equals(declaration.MatchedType, declaration.InputType),
        ITypePatternOperation type => SymbolEqualityComparer.Default.Equals(type.MatchedType, type.InputType),
        _ => false,
    };

    /// <summary>
    /// Indexers count whatever their code does, so items of a list are treated like elements of an
    /// array. Other properties count only if they are automatic. Locals, parameters and calls fall
    /// through to false.
    /// </summary>
    private static bool IsStored(IOperation operation) => operation switch
    {
        IFieldReferenceOperation or IArrayElementReferenceOperation => true,
        IPropertyReferenceOperation { Property: var property } => property.IsIndexer || IsAutoProperty(property),
        _ => false,
    };

    /// <summary>Properties with code of their own are responsible for what they return.</summary>
    private static bool IsAutoProperty(IPropertySymbol property) =>
        property is { IsAbstract: false, OriginalDefinition.GetMethod: { } getter }
        && (getter.IsImplicitlyDeclared
            || getter.DeclaringSyntaxReferences.Any(static at => at.GetSyntax() is AccessorDeclarationSyntax { Body: null, ExpressionBody: null })
            || getter.GetAttributes().Any(static attribute => attribute.AttributeClass?.Name == "CompilerGeneratedAttribute"));

    /// <summary>
    /// A missing type gives false, as the loop below doesn't run.
    /// </summary>
    private static bool IsEngineObject(ITypeSymbol? type, INamedTypeSymbol engineObject)
    {
        // The base types of a type parameter don't show its constraints, so these are searched
        // instead. The recursion also covers a parameter constrained by another one, and one
        // matching constraint is enough.
        if (type is ITypeParameterSymbol parameter)
        {
            return parameter.ConstraintTypes.Any(constraint => IsEngineObject(constraint, engineObject));
        }
        // The walk starts with the type itself, so the engine's base type counts too.
        for (var ancestor = type; ancestor is not null; ancestor = ancestor.BaseType)
        {
            if (SymbolEqualityComparer.Default.Equals(ancestor, engineObject))
            {
                return true;
            }
        }
        return false;
    }
}
