namespace Morvek.Common;

/// <summary>Counts frames and tells their rate once per period.</summary>
/// <param name="refreshRate">The period in seconds.</param>
public sealed class FPSCounter(float refreshRate)
{
    private int frames;
    private float time;

    /// <summary>Frames per second.</summary>
    public event Action<float>? Refresh_Event;

    public void ChangeRefreshRate(float value) => refreshRate = value;

    public void Update(float deltaTime)
    {
        frames++;
        time += deltaTime;
        if (time < refreshRate) return;
        Refresh_Event?.Invoke(frames / refreshRate);
        (frames, time) = (0, 0);
    }
}
