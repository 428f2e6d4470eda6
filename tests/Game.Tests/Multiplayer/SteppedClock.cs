namespace Kelthorn.Tests.Multiplayer;

/// <summary>For waits that are measured in the time of the link: it passes when a test says so.</summary>
internal sealed class SteppedClock : TimeProvider
{
    private long now;

    public override long TimestampFrequency => 1000;

    public override long GetTimestamp() => now;

    public void Pass(double seconds) => now += (long)(seconds * 1000);
}
