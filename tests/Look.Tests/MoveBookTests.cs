using System.Numerics;

namespace Kelthorn.Look.Tests;

public sealed class MoveBookTests
{
    private const string Poses = "stand = X 0 Lids 1\n";

    [TestCase("whip = Nod -34 Bent 2", "line 2", "\"Bent\"")]
    [TestCase("whip = Nod\n", "line 2", "Nod", "missing")]
    [TestCase("whip = Nod much", "line 2", "\"much\"")]
    [TestCase("\n# struck\nhead 1 .5 neck: soft stand", "line 4", "\"neck:\"")]
    [TestCase("head 1 .5 head soft stand", "line 2", "\"head\"", "colon")]
    [TestCase("head 1 long head: soft stand", "line 2", "\"long\"")]
    [TestCase("head 1 .5 head: soft stand | .4 whipp", "line 2", "\"whipp\"")]
    public void MistakesAreReportedWithTheirLineAndWord(string text, params string[] parts)
    {
        var error = Assert.Throws<FormatException>(() => _ = new MoveBook(Poses + text, "moves.txt"));

        foreach (string part in parts.Prepend("moves.txt"))
            Assert.That(error!.Message, Does.Contain(part));
    }

    /// <summary>A turn waits for the archers' animated moves to end. If a move never reported its end, the battle would hang.</summary>
    [Test]
    public void EveryMoveReportsItsMiddleAndEndOnceAndKeepsTheBodyTogether()
    {
        foreach (Move move in MoveBook.Game.Kinds.SelectMany(kind => MoveBook.Game[kind]))
        {
            string name = $"{move.Kind} of {move.Length} s";
            var reports = new List<string>();
            var archer = new ArcherMotion(MoveBook.Game, "stand");
            archer.MiddleReached += it => reports.Add("middle of " + it.Kind);
            archer.Ended += it => reports.Add("end of " + it.Kind);
            archer.Play(move.Kind, MoveBook.Game[move.Kind].ToList().IndexOf(move) + 1, force: 1.4f);

            for (float time = 0; time < move.Length + 0.5f; time += 1 / 30f)
            {
                archer.Step(1 / 30f);
                foreach (var joint in archer.Joints.Points)
                    Assert.That(joint.Y is > 0 and < 700 && MathF.Abs(joint.X) < 700, $"{name}: a joint is at {joint} after {time:F2} s");
            }

            Assert.That(reports, Is.EqualTo(new[] { "middle of " + move.Kind, "end of " + move.Kind }), name);
        }
    }

    [Test]
    public void AnInterruptedMoveReportsItsReplacementInsteadOfItsEnd()
    {
        var reports = new List<string>();
        var archer = new ArcherMotion(MoveBook.Game, "stand");
        archer.Ended += move => reports.Add("end of " + move.Kind);
        archer.Replaced += move => reports.Add(move.Kind + " gave way");

        archer.Play("head");
        archer.Step(0.1f);
        archer.Play("die-chest");
        archer.Step(10);
        archer.Play("idle");

        Assert.That(reports, Is.EqualTo(new[] { "head gave way", "end of die-chest" }));
    }

    /// <summary>A shot turns the string arm once around its shoulder.</summary>
    [Test]
    public void AHitDoesNotTurnTheStringArmBackAfterAShot()
    {
        var archer = new ArcherMotion(MoveBook.Game, "stand");
        archer.Play("shot");
        archer.Step(2);
        archer.Play("electro");
        archer.Step(0);

        for (float time = 0; time < 0.5f; time += 1 / 60f)
        {
            float before = archer.Pose.RArm;
            archer.Step(1 / 60f);
            Assert.That(archer.Pose.RArm, Is.EqualTo(before).Within(60), $"after {time:F2} s");
        }
    }

    /// <summary>The archer holds their head and is then killed by a hit on the leg.</summary>
    [Test]
    public void AHandOnAWoundDoesNotJumpWhenAnotherMoveBegins()
    {
        var archer = new ArcherMotion(MoveBook.Game, "stand");
        archer.Play("head");
        archer.Step(1);
        Vector2 hand = archer.Joints.RHand;
        archer.Play("die-leg");
        archer.Step(0);
        Assert.That(Vector2.Distance(archer.Joints.RHand, hand), Is.LessThan(5));
    }

    [Test]
    public void AnArcherStillBreathesAfterAWeek()
    {
        var archer = new ArcherMotion(MoveBook.Game, "stand");
        archer.Step((float)TimeSpan.FromDays(7).TotalSeconds);
        Pose before = archer.Pose;
        archer.Step(1 / 60f);
        Assert.That(archer.Pose, Is.Not.EqualTo(before));
    }
}
