using Morvek.Common;
using NUnit.Framework.Interfaces;

[assembly: Kelthorn.Tests.SeededChance]

namespace Kelthorn.Tests;

/// <summary>Each test draws the same each time, alone or among others: what fails once fails again.</summary>
[AttributeUsage(AttributeTargets.Assembly)]
internal sealed class SeededChanceAttribute : TestActionAttribute
{
    public const int Seed = 1;

    public override ActionTargets Targets => ActionTargets.Test;

    public override void BeforeTest(ITest test) => Rnd.Seed(Seed);
}
