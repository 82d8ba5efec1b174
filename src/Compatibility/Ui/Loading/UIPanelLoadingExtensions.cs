/*
 * Adapts engine operations, script functions and coroutines to the task methods of UIPanelLoading
 * by wrapping each in a delegate. A delegate that returns a bool gives true while work remains and
 * false once it is done. A null argument is passed on as a null delegate, not wrapped.
 */
using System.Collections;
using EngineApi.Lua;

namespace Client.Ui;

/// <summary>Functions of <see cref="UIPanelLoading"/> that only other people's scripts call.</summary>
public static class UIPanelLoadingExtensions
{
    private const int MinCallsPerOperation = 51;

    public static void AddLoadingTaskAsyncOperation(this UIPanelLoading screen, AsyncOperation? operation, string? description = "", string? format = "") =>
        screen.AddLoadingTaskAsync(operation is null ? null : () => !operation.isDone, description, format);

    public static void AddLuaAsyncTask(this UIPanelLoading screen, LuaFunction? function) => screen.AddAsyncTaskBool(function is null ? null : () =>
    {
        function.TryCall();
        return false;
    });

    public static void AddAsyncLoadTaskCoroutine(this UIPanelLoading screen, IEnumerator? task) =>
        screen.AddAsyncTask(task is null ? null : () => screen.StartCoroutine(task));

    /// <summary>Takes at least <see cref="MinCallsPerOperation"/> calls, even if the operation is done sooner.</summary>
    public static void AddAsyncLoadTaskAsyncOperation(this UIPanelLoading screen, AsyncOperation? operation)
    {
        var calls = 0;
        // The counter belongs to this one task and is raised before the test: calls 1 to 50 return
        // true regardless, and call 51 is the first to look at isDone.
        screen.AddAsyncTaskBool(operation is null ? null : () => ++calls < MinCallsPerOperation || !operation.isDone);
    }
}
