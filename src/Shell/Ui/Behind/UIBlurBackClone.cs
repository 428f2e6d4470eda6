using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>Add this to a popup to blur the page behind it while <see cref="IsVisible"/> is true.</summary>
public sealed class UIBlurBackClone : UIScript
{
    public bool IsVisible { get; set; }

    protected override void OnFrame() => SyncVisibility();

    protected override void OnDisabled()
    {
        IsVisible = false;
        SyncVisibility();
    }

    private void SyncVisibility()
    {
        if (!UIBlurBack.Exists || UIBlurBack.I.IsAttached(this) == IsVisible) return;
        if (IsVisible) UIBlurBack.I.Attach(this);
        else UIBlurBack.I.Detach(this);
    }
}
