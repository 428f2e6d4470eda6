using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>Wants the blurred page behind its object while it <see cref="IsVisible"/>.</summary>
public sealed class UIBlurBackClone : UIScript
{
    private bool isAttached;

    public bool IsVisible { get; set; }

    protected override void OnFrame() => SyncVisibility();

    protected override void OnDisabled()
    {
        IsVisible = false;
        SyncVisibility();
    }

    private void SyncVisibility()
    {
        if (IsVisible == isAttached) return;
        isAttached = IsVisible;
        if (!UIBlurBack.Exists) return;
        if (isAttached) UIBlurBack.I.Attach(this);
        else UIBlurBack.I.Detach(this);
    }
}
