using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Tests.Arrows;

public sealed class ArrowFlightTest
{
    private const float Gravity = 5;

    private HeadlessStage stage = null!;

    [SetUp]
    public void SetUp()
    {
        stage = new HeadlessStage();
        PlayTerms.I.Init(GlobalValues.DefaultWind, Gravity);
    }

    [TearDown]
    public void TearDown() => stage.Dispose();

    /// <summary>
    /// <see cref="Aero.DirectWindFactor"/> applies to tailwind and <see cref="Aero.WindFactor"/> to headwind. Without wind, neither of them
    /// makes a difference.
    /// </summary>
    [TestCase(13, 0.62f, 5, true, 0.8f)]
    [TestCase(13, 0.62f, -5, true, 1.1f)]
    [TestCase(12.5f, 0.75f, -3, false, 0.8f)]
    [TestCase(12.5f, 0.75f, 3, false, 1.1f)]
    [TestCase(9, 0.97f, 0, true, 0.8f)]
    public void AnArrowComesDownWhereTheAimPromised(float speed, float aim, float wind, bool toTheRight, float windLeft)
    {
        const int ground = 1 << 9;
        new SceneObject("ground") { Position = new(0, -4, 0), Layer = 9 }.Add(new BoxCollider { Size = new(200, 4) });
        PlayTerms.ForceWind(MathF.Abs(wind), MathF.Sign(wind));

        var arrow = new SceneObject("arrow") { Position = new(1.5f, 1.5f, 0) }.Transform;
        var flight = new ArrowFlight(new Aero { DirectWindFactor = 0.2f, WindFactor = -0.1f }, arrow, 0.2f, toTheRight);
        float angle = MathUtils.AimToAngle(aim, toTheRight).ToRadians();
        var start = arrow.Position.XY();
        flight.Launch(angle, speed);
        float pull = wind * 0.25f * windLeft;
        var promised = MathUtils.TraceTrajectory(start, speed, angle, Gravity, pull, ground, draw: false);
        Assert.That(promised.Collider, Is.Not.Null);

        float clock = 0;
        Vector2 before = start;
        for (int step = 0; arrow.Position.Y > -2; step++)
        {
            before = arrow.Position.XY();
            Assert.That(flight.Advance(clock += Time.FixedDelta, Time.FixedDelta), Is.EqualTo(step > 0));
            var expected = start + MathUtils.GetTrajectoryOffset(speed, step * Time.FixedDelta, angle, Gravity, pull);
            Assert.That(Vector2.Distance(arrow.Position.XY(), expected), Is.LessThan(1e-4f));
        }

        var landed = Vector2.Lerp(before, arrow.Position.XY(), (before.Y + 2) / (before.Y - arrow.Position.Y));
        Assert.That(Vector2.Distance(landed, promised.Point), Is.LessThan(0.1f));
        Assert.That(
            Vector2.Dot(arrow.Right.XY(), Vector2.Normalize(arrow.Position.XY() - before)), Is.GreaterThan(0.99f),
            "the tip points in the flight direction");
        Assert.That(arrow.Up.Y * arrow.Right.X * (toTheRight ? 1 : -1), Is.GreaterThanOrEqualTo(0), "the arrow is never upside down");
    }

    [Test]
    public void OnlyTheClockMovesIt()
    {
        var arrow = new SceneObject("arrow").Transform;
        var flight = new ArrowFlight(default, arrow, 0.2f, towardRight: true);
        flight.Launch(0, 10);
        flight.Advance(5 * Time.FixedDelta, Time.FixedDelta);
        var (at, speed) = (arrow.Position, flight.GetSpeed());
        Assert.That(flight.Advance(5 * Time.FixedDelta, Time.FixedDelta), Is.False);
        PlayTerms.ForceWind(5, 1);
        Assert.That((arrow.Position, flight.GetSpeed()), Is.EqualTo((at, speed)));
        Assert.That(speed, Is.EqualTo(10).Within(0.1f));
    }
}
