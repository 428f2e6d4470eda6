using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>Developer overlay that shows the frame rate and ad status. Created when first shown, and kept across scene changes.</summary>
public sealed class StatusBar : SingleUIScript<StatusBar>
{
    /// <summary>Sorting order: in front of everything except the loading page and other developer tools.</summary>
    private const int Order = 90;

    private const float RefreshSeconds = 0.5f, TextSize = 20;

    private readonly FPSCounter fpsCounter = new(RefreshSeconds);
    private Label fpsLabel = null!, adStatusLabel = null!;

    public static void SetShown(bool shown)
    {
        if (shown && !Exists) Create();
        if (Exists) I.Object.SetActive(shown);
    }

    public void SetAdStatus(string status) => adStatusLabel.Text = status;

    protected override void Construct()
    {
        fpsLabel = AddLine(0);
        adStatusLabel = AddLine(1);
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

    private Label AddLine(int line)
    {
        var label = new PaperControls(PaperWorld.Camp).Text(Object.Rect, "", TextSize, PaperWorld.Camp.Tone(0));
        label.Style = label.Style with { OutlineWidth = 3, OutlineColor = PaperWorld.Camp.Ink };
        label.Wraps = false;
        label.Rect.Place(8, 4 + line * 24, 900, 24);
        return label;
    }
}
