namespace Kelthorn.Tests.Multiplayer;

/// <summary>Clock for the timeouts of a connection. Its time only advances when a test calls <see cref="Pass"/>.</summary>
internal sealed class SteppedClock : TimeProvider
{
    /// <summary>Current time, in milliseconds.</summary>
    private long now;

    public override long TimestampFrequency => 1000;

    public override long GetTimestamp() => now;

    public void Pass(double seconds) => now += (long)(seconds * 1000);
}
