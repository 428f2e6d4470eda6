namespace Kelthorn.Tests.Multiplayer;

/// <summary>Manual clock for testing connection timeouts. Its time only advances when a test calls <see cref="Advance"/>.</summary>
internal sealed class ManualClock : TimeProvider
{
    /// <summary>Current time, in milliseconds.</summary>
    private long milliseconds;

    public override long TimestampFrequency => 1000;

    public override long GetTimestamp() => milliseconds;

    public void Advance(double seconds) => milliseconds += (long)(seconds * 1000);
}
