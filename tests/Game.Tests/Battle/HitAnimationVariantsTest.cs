using Kelthorn.Battle;
using Kelthorn.Look;

namespace Kelthorn.Tests.Battle;

public sealed class HitAnimationVariantsTest
{
    private const int Length = 20;

    private static int[] Draw(VariantRoll roll, int count) => [.. Enumerable.Range(0, count).Select(_ => roll.Next())];

    [Test]
    public void VariantsAreNotRepeatedTooSoon([Values(1, 2, 3, 7, 11)] int variants, [Range(1, 5)] int seed)
    {
        int[] picks = Draw(new VariantRoll(new Random(seed), variants, 0), Length + 1);
        int memory = Math.Min(variants - 1, 3);
        for (int i = 1; i < Length; i++)
            Assert.That(picks[Math.Max(0, i - memory)..i], Does.Not.Contain(picks[i]), $"pick {i} of {string.Join(' ', picks)}");
        Assert.That(picks, Is.All.InRange(1, variants));
        Assert.That(picks[Length], Is.EqualTo(picks[0]), "the sequence starts again");
    }

    /// <summary>
    /// Both clients generate the same sequence of random numbers. To keep them in step, choosing a variant must always use two numbers,
    /// however many variants there are.
    /// </summary>
    [Test]
    public void EachVariantTakesTwoRandomDraws()
    {
        Random random = new(7), expectedRandom = new(7);
        int[] first = Draw(new VariantRoll(random, 9, 3), Length);
        Assert.That(first, Is.EqualTo(Draw(new VariantRoll(new Random(7), 9, 3), Length)));
        for (int i = 0; i < Length; i++)
        {
            expectedRandom.NextDouble();
            expectedRandom.Next(1, 10);
        }
        Assert.That(random.Next(), Is.EqualTo(expectedRandom.Next()));
    }

    /// <summary>Each client sets its own player's seed first, so the seeds arrive in a different order on each client.</summary>
    [Test]
    public void TheLeftPlayersSeedIsUsedRegardlessOfTheOrder()
    {
        using var stage = new ArcherStage();
        var games = new List<(int Seed, int Drawn, string Picks, int Cheer)>();
        foreach (var order in new[] { new[] { Side.Left, Side.Right }, [Side.Right, Side.Left] })
        {
            foreach (var side in order) stage.Round.SetRandomSeed(side, 40 + (int)side);
            int drawn = stage.Round.Random.Next();
            string picks = string.Join(' ', Enumerable.Range(0, 9).Select(static _ => HitAnimationVariants.NextRolled(HitKind.HeadDmg)));
            games.Add((stage.Round.RandomSeed, drawn, picks, HitAnimationVariants.NextCycled(HitKind.WinMove)));
        }
        Assert.That(games[1], Is.EqualTo(games[0]));
        Assert.That(games[0].Seed, Is.EqualTo(40 + (int)Side.Left));
    }

    [Test]
    public void EveryVariantHasAnAnimation()
    {
        HitAnimationVariants.InitCycles();
        HitAnimationVariants.InitRolls(new Random(1));
        foreach (var (kind, move) in new[]
        {
            (HitKind.FireDmg, "fire"), (HitKind.TeslaDmg, "electro"), (HitKind.LaserDmg, "laser"), (HitKind.BirdDmg, "bird"), (HitKind.LegDmg, "leg"),
            (HitKind.StomDmg, "belly"), (HitKind.ChestDmg, "chest"), (HitKind.HeadDmg, "head"), (HitKind.DefDmg, "default"),
        })
            Assert.That(Enumerable.Range(0, Length).Max(_ => HitAnimationVariants.NextRolled(kind)), Is.LessThanOrEqualTo(MoveBook.Game[move].Count), move);

        foreach (var (kind, move) in new[]
        {
            (HitKind.DefDmg, "default"), (HitKind.ShieldDmg, "shield"), (HitKind.LegDeath, "die-leg"), (HitKind.StomDeath, "die-belly"),
            (HitKind.ChestDeath, "die-chest"), (HitKind.HeadDeath, "die-head"), (HitKind.WinMove, "win"),
        })
            Assert.That(Enumerable.Range(0, Length).Max(_ => HitAnimationVariants.NextCycled(kind)), Is.LessThanOrEqualTo(MoveBook.Game[move].Count), move);
    }
}
