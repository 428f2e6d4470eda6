using static System.MathF;

namespace Kelthorn.Look;

/// <summary>A clip: a fixed length, a middle moment and a few beats. The pose is a pure function of the time.</summary>
public sealed class Move
{
    private const float Overlap = .028f, StepTime = .2f;

    // Where each number sits on the body. What is further from the leading part follows later.
    private static readonly float[] Place = [.. Pose.Names.Select(n => n switch
    {
        "X" or "Y" or "Lean" or "Roll" or "Turn" => 1f,
        "Bend" => 2,
        "Nod" or "Face" or "Lids" or "Brow" => 4,
        _ => n.EndsWith("Foot") || n.EndsWith("Lift") || n.EndsWith("Toe") ? 0 : 3,
    })];
    private static readonly bool[]
        Exact = Marked("String", "Pull"),
        Turning = Marked("Lean", "Roll", "Turn", "LArm", "LWrist", "RArm", "RWrist"),
        Blown = Marked("X", "Lean", "Bend", "Nod");
    private static readonly int LFoot = Pose.Index("LFoot"), RFoot = Pose.Index("RFoot");

    private readonly Beat[] beats;

    internal Move(string kind, float length, float middle, BodyRegion lead, Beat[] beats) =>
        (Kind, Length, Middle, Lead, this.beats) = (kind, length, middle, lead, beats);

    public string Kind { get; }

    /// <summary>Seconds until it reports its end; 0 for one that is held.</summary>
    public float Length { get; }

    /// <summary>Seconds until it reports its middle: an arrow leaves, a hand has taken hold.</summary>
    public float Middle { get; }

    /// <summary>The part of the body that moves first.</summary>
    public BodyRegion Lead { get; }

    private static bool[] Marked(params string[] names) => [.. Pose.Names.Select(names.Contains)];

    internal void Sample(float time, MoveSetting s, out Pose pose, out Pose speed)
    {
        (pose, speed) = (s.From, s.Speed);
        for (int i = 0; i < Place.Length; i++)
            if (i != LFoot && i != RFoot)
                Travel(i, time, ref s, ref pose.All[i], ref speed.All[i]);
        float air = Air(time);
        pose.Y += air;
        pose.LLift = Max(pose.LLift, 0) + air + Walk(LFoot, time, ref s, ref pose.LFoot);
        pose.RLift = Max(pose.RLift, 0) + air + Walk(RFoot, time, ref s, ref pose.RFoot);
    }

    /// <summary>Runs one number from goal to goal up to now.</summary>
    private void Travel(int i, float time, ref MoveSetting s, ref float x, ref float v)
    {
        float lag = Exact[i] ? 0 : Abs(Place[i] - (int)Lead) * Overlap, now = 0, goal = x;
        var ease = PoseEase.Go;
        foreach (var beat in beats)
        {
            if (beat.Start + lag >= time)
                break;
            float next = Goal(beat, i, ref s);
            if (float.IsNaN(next))
                continue;
            if (Turning[i] && float.IsNaN(beat.Value[i]))
                next += 360 * Round((goal - next) / 360);        // what has spun does not unwind
            ease.Run(ref x, ref v, goal, beat.Start + lag - now);
            (now, goal, ease) = (beat.Start + lag, next, beat.Ease);
            v += ease.Kick * (goal - x);
        }
        ease.Run(ref x, ref v, goal, time - now);
    }

    /// <summary>A foot never slides: it is lifted over to its next place. Returns the lift.</summary>
    private float Walk(int i, float time, ref MoveSetting s, ref float x)
    {
        float lift = 0;
        foreach (var beat in beats)
        {
            float next = Goal(beat, i, ref s), u = Math.Clamp((time - beat.Start) / StepTime, 0, 1);
            if (beat.Start >= time)
                break;
            if (float.IsNaN(next))
                continue;
            lift = Max(lift, Min(Abs(next - x) * .4f, 16) * 4 * u * (1 - u));
            x += (next - x) * Engine.Ease.Smooth(u);
        }
        return lift;
    }

    /// <summary>The height of a jump: up and down again until the next beat.</summary>
    private float Air(float time)
    {
        int i = Array.FindLastIndex(beats, b => b.Start < time);
        if (i < 0 || i == beats.Length - 1)
            return 0;
        float u = (time - beats[i].Start) / (beats[i + 1].Start - beats[i].Start);
        return beats[i].Jump * 4 * u * (1 - u);
    }

    /// <summary>Where a beat sends a number; none if it says nothing about it.</summary>
    private float Goal(Beat beat, int i, ref MoveSetting s)
    {
        float stand = s.Stand.All[i], force = Blown[i] && beat == beats[0] ? s.Force : 1;
        if (!float.IsNaN(beat.Value[i]))
            return stand + (beat.Value[i] - stand) * beat.Factor[i] * force;
        return beat.Base switch { "stand" => stand, "aim" => s.Aim.All[i], "hold" => s.From.All[i], _ => float.NaN };
    }
}
