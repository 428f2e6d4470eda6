using Morvek.Common;
using NUnit.Framework.Interfaces;

[assembly: Kelthorn.Tests.SeededChance]

namespace Kelthorn.Tests;

/// <summary>Seeds the random number generator before each test, so a failure can be reproduced by running that test on its own.</summary>
[AttributeUsage(AttributeTargets.Assembly)]
internal sealed class SeededChanceAttribute : TestActionAttribute
{
    public const int Seed = 1;

    public override ActionTargets Targets => ActionTargets.Test;

    public override void BeforeTest(ITest test) => Rnd.Seed(Seed);
}
