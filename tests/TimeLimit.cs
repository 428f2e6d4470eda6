using NUnit.Framework.Interfaces;

[assembly: Kelthorn.Tests.TimeLimit]

namespace Kelthorn.Tests;

/// <summary>A test that hangs ends the run and is named, so that nobody waits for it in vain. Every test project has this file.</summary>
[AttributeUsage(AttributeTargets.Assembly)]
internal sealed class TimeLimitAttribute : TestActionAttribute
{
    /// <summary>The longest test takes eight minutes where a hundred programs want the machine.</summary>
    private static readonly TimeSpan limit = TimeSpan.FromMinutes(20);

    private Timer? timer;

    public override ActionTargets Targets => ActionTargets.Test;

    public override void BeforeTest(ITest test) =>
        timer = new(_ => Environment.FailFast($"{test.FullName} has taken {limit.TotalMinutes} minutes and does not end."), null, limit, Timeout.InfiniteTimeSpan);

    public override void AfterTest(ITest test) => timer?.Dispose();
}
