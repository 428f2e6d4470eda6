using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>A popup that lies over every page; the <see cref="OverlayPopupController"/> says when it comes and goes.</summary>
public abstract class BaseOverlayPopup : UIScript
{
    private Action<OverlayPopupType>? hidden;

    /// <summary>Whether it can be seen.</summary>
    public bool IsActive { get; private set; }

    public OverlayPopupType Type { get; internal set; }

    public void AddHideListener(Action<OverlayPopupType> listener) => hidden += listener;

    /// <summary>Before each time it comes.</summary>
    /// <param name="args">What the one who asked for it has given.</param>
    public virtual void Setup(object[] args) { }

    public abstract void Show();

    /// <param name="notify">Whether it is done with; if not, something more important takes its place for a while.</param>
    public virtual void Hide(bool notify)
    {
        if (notify) hidden.Raise(Type);
    }

    protected void SetActive(bool active) => IsActive = active;

    protected virtual void OnLanguageChanged()
    {
        foreach (var styler in Object.GetAllInChildren<TextStyler>(inactiveToo: true)) styler.ApplyStyle();
    }

    protected override void OnCreated() => Listen(() => Localization.LanguageChanged += OnLanguageChanged, () => Localization.LanguageChanged -= OnLanguageChanged);
}
