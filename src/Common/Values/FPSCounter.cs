namespace Morvek.Common;

/// <summary>Measures the frame rate and reports it at regular intervals.</summary>
/// <param name="refreshRate">Interval between reports, in seconds.</param>
public sealed class FPSCounter(float refreshRate)
{
    private int frames;
    private float time;

    /// <summary>Raised once per interval, with the frame rate in frames per second.</summary>
    public event Action<float>? Refresh_Event;

    public void ChangeRefreshRate(float value) => refreshRate = value;

    public void Update(float deltaTime)
    {
        frames++;
        time += deltaTime;
        if (time < refreshRate) return;
        Refresh_Event?.Invoke(frames / refreshRate);
        frames = 0;
        time = 0;
    }
}
