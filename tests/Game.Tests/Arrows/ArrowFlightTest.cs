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
    /// <see cref="Aero.DirectWindFactor"/> applies to tailwind and <see cref="Aero.WindFactor"/> to headwind. Without wind, neither has any
    /// effect.
    /// </summary>
    [TestCase(13, 0.62f, 5, true, 0.8f)]
    [TestCase(13, 0.62f, -5, true, 1.1f)]
    [TestCase(12.5f, 0.75f, -3, false, 0.8f)]
    [TestCase(12.5f, 0.75f, 3, false, 1.1f)]
    [TestCase(9, 0.97f, 0, true, 0.8f)]
    public void AnArrowLandsAtThePredictedPoint(float speed, float aim, float wind, bool toTheRight, float windFactor)
    {
        const int ground = 1 << 9;
        new SceneObject("ground") { Position = new(0, -4, 0), Layer = 9 }.Add(new BoxCollider { Size = new(200, 4) });
        PlayTerms.ForceWind(MathF.Abs(wind), MathF.Sign(wind));

        var arrow = new SceneObject("arrow") { Position = new(1.5f, 1.5f, 0) }.Transform;
        var flight = new ArrowFlight(new Aero { DirectWindFactor = 0.2f, WindFactor = -0.1f }, arrow, 0.2f, toTheRight);
        float angle = MathUtils.AimToAngle(aim, toTheRight).ToRadians();
        var start = arrow.Position.XY();
        flight.Launch(angle, speed);
        float windAcceleration = wind * 0.25f * windFactor;
        var predictedHit = MathUtils.TraceTrajectory(start, speed, angle, Gravity, windAcceleration, ground, draw: false);
        Assert.That(predictedHit.Collider, Is.Not.Null);

        float time = 0;
        Vector2 previousPosition = start;
        for (int step = 0; arrow.Position.Y > -2; step++)
        {
            previousPosition = arrow.Position.XY();
            Assert.That(flight.Advance(time += Time.FixedDelta, Time.FixedDelta), Is.EqualTo(step > 0));
            var expected = start + MathUtils.GetTrajectoryOffset(speed, step * Time.FixedDelta, angle, Gravity, windAcceleration);
            Assert.That(Vector2.Distance(arrow.Position.XY(), expected), Is.LessThan(1e-4f));
        }

        var landed = Vector2.Lerp(previousPosition, arrow.Position.XY(), (previousPosition.Y + 2) / (previousPosition.Y - arrow.Position.Y));
        Assert.That(Vector2.Distance(landed, predictedHit.Point), Is.LessThan(0.1f));
        Assert.That(
            Vector2.Dot(arrow.Right.XY(), Vector2.Normalize(arrow.Position.XY() - previousPosition)), Is.GreaterThan(0.99f),
            "the tip points in the flight direction");
        Assert.That(arrow.Up.Y * arrow.Right.X * (toTheRight ? 1 : -1), Is.GreaterThanOrEqualTo(0), "the arrow is never upside down");
    }

    [Test]
    public void AnArrowOnlyMovesWhenItsClockAdvances()
    {
        var arrow = new SceneObject("arrow").Transform;
        var flight = new ArrowFlight(default, arrow, 0.2f, towardRight: true);
        flight.Launch(0, 10);
        flight.Advance(5 * Time.FixedDelta, Time.FixedDelta);
        var (position, speed) = (arrow.Position, flight.GetSpeed());
        Assert.That(flight.Advance(5 * Time.FixedDelta, Time.FixedDelta), Is.False);
        PlayTerms.ForceWind(5, 1);
        Assert.That((arrow.Position, flight.GetSpeed()), Is.EqualTo((position, speed)));
        Assert.That(speed, Is.EqualTo(10).Within(0.1f));
    }
}
