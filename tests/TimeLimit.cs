using NUnit.Framework.Interfaces;

[assembly: Kelthorn.Tests.TimeLimit]

namespace Kelthorn.Tests;

/// <summary>Ends the test run if a test hangs, and reports the name of that test. Every test project includes this file.</summary>
[AttributeUsage(AttributeTargets.Assembly)]
internal sealed class TimeLimitAttribute : TestActionAttribute
{
    /// <summary>Maximum duration of a test. The slowest one takes eight minutes on a very busy machine.</summary>
    private static readonly TimeSpan limit = TimeSpan.FromMinutes(20);

    private Timer? timer;

    public override ActionTargets Targets => ActionTargets.Test;

    public override void BeforeTest(ITest test) =>
        timer = new(_ => Environment.FailFast($"{test.FullName} is still running after {limit.TotalMinutes} minutes."), null, limit, Timeout.InfiniteTimeSpan);

    public override void AfterTest(ITest test) => timer?.Dispose();
}
