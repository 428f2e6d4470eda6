using Morvek.Common;
using NUnit.Framework.Interfaces;

[assembly: Kelthorn.Tests.SeededChance]

namespace Kelthorn.Tests;

/// <summary>
/// Seeds the random numbers before each test. A test that fails once then fails every time, alone or together with others.
/// </summary>
[AttributeUsage(AttributeTargets.Assembly)]
internal sealed class SeededChanceAttribute : TestActionAttribute
{
    public const int Seed = 1;

    public override ActionTargets Targets => ActionTargets.Test;

    public override void BeforeTest(ITest test) => Rnd.Seed(Seed);
}
