using Kelthorn.Engine;

namespace Morvek.Common.Async;

/// <summary>Pool of idle <see cref="RoutineExecutor"/> components in the active scene. Also assigns task IDs.</summary>
public static class AsyncStuffPool
{
    private const string RUNNER_NAME = "Task";

    private static Data? data;

    private static Data Current => data is { IsCurrent: true } ? data : data = new Data(Stage.Current);

    public static RoutineExecutor GetRunner()
    {
        var pool = Current.RunnersPool;
        RoutineExecutor runner;
        // While a scene is unloading, the pool may still contain destroyed executors.
        do runner = pool.Get();
        while (!runner.IsAlive());
        return runner;
    }

    public static void Return(RoutineExecutor runner) => Current.RunnersPool.Release(runner);

    public static uint GetNewId() => Current.IDs.GetNewId();

    private sealed class Data
    {
        private readonly Stage stage;

        public Data(Stage stage)
        {
            this.stage = stage;
            stage.Scenes.ActiveChanged += ActiveSceneChangedHandler;
        }

        public bool IsCurrent => Stage.Exists && stage == Stage.Current;

        public ObjectPool<RoutineExecutor> RunnersPool { get; } = new(static () => Script.CreateInstance<RoutineExecutor>(RUNNER_NAME, isImmortal: false));

        /// <summary>Generates task IDs. Never returns 0, which marks an idle executor.</summary>
        public IDCounter IDs { get; } = new(1);

        private void ActiveSceneChangedHandler(Scene scene) => RunnersPool.Clear();
    }
}
