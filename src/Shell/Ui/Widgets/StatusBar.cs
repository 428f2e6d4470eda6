using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>
/// Developer overlay that shows the frame rate and ad status. It fits into the top margin of all pages and of the battle HUD. Created when
/// it is first needed, and kept across scene changes.
/// </summary>
public sealed class StatusBar : SingleUIScript<StatusBar>
{
    /// <summary>Sorting order: in front of everything except the loading page and other developer tools.</summary>
    private const int Order = 90;

    private const float RefreshSeconds = 0.5f, RewardFadeSeconds = 5, TextSize = 20, LineHeight = 24;

    private readonly FPSCounter fpsCounter = new(RefreshSeconds);
    private Label fpsLabel = null!, adStatusLabel = null!, rewardLabel = null!;

    public static void SetShown(bool shown)
    {
        if (shown && !Exists) Create();
        if (Exists) I.Object.SetActive(shown);
    }

    /// <summary>
    /// Sets the ad status, even if the bar is hidden. If the status says that the player was rewarded, also shows a note that fades out,
    /// because the status of the next advert follows at once.
    /// </summary>
    public static void SetAdStatus(string status)
    {
        if (!Exists)
        {
            Create();
            SetShown(false);
        }
        I.adStatusLabel.Text = status;
        if (!status.Contains("user rewarded", StringComparison.OrdinalIgnoreCase)) return;
        I.rewardLabel.Alpha = 1;
        I.rewardLabel.FadeTo(0, RewardFadeSeconds, Ease.Linear, useRealTime: true);
    }

    protected override void Construct()
    {
        fpsLabel = AddText(x: 160, width: 100);             // to the right of the hat in the left player's panel
        adStatusLabel = AddText(x: 260, width: 440);
        rewardLabel = AddText(x: 700, width: 200);
        rewardLabel.Text = "Reward received";
        rewardLabel.Alpha = 0;
        fpsCounter.Refresh_Event += rate => fpsLabel.Text = $"FPS: {rate:0}";
    }

    protected override void Dispose() { }

    protected override void OnFrame() => fpsCounter.Update(Time.UnscaledDelta);

    private static void Create()
    {
        var canvas = Canvas.Create(nameof(StatusBar), order: Order);
        canvas.Object.MakePersistent();
        canvas.Object.Add<StatusBar>();
    }

    private Label AddText(float x, float width)
    {
        var label = new PaperControls(PaperWorld.Camp).Text(Object.Rect, "", TextSize, PaperWorld.Camp.Tone(0));
        label.Style = label.Style with { OutlineWidth = 3, OutlineColor = PaperWorld.Camp.Ink };
        label.Wraps = false;
        label.Rect.Place(x, 3, width, LineHeight);
        return label;
    }
}
