namespace Kelthorn.Look;

/// <summary>One step of a move: which numbers of the pose get a new goal, when, and how they travel.</summary>
internal sealed class Beat
{
    public float Start, Jump, Every;
    public int Times = 1;
    public PoseEase Ease = PoseEase.Go;
    public string? Base;                                       // "stand", "aim" or "hold": the goal of all numbers not given
    public readonly float[] Value = [.. Pose.Names.Select(_ => float.NaN)], Factor = new float[Pose.Names.Length];

    public void Set(int i, float value, float factor = 1) => (Value[i], Factor[i]) = (value, factor);
}
