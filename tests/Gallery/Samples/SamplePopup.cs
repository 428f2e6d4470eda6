using Kelthorn.Engine;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Gallery.Samples;

/// <summary>Sample popup that asks for a name. Copy it to create a new popup.</summary>
internal sealed class SamplePopup : Script
{
    public const string PageName = "SamplePopup";

    private const int MaxNameLength = 12;

    private readonly Parts parts;

    private SamplePopup(Parts parts)
    {
        this.parts = parts;
        parts.Name.Submitted += _ => Accept();
        parts.Ok.Clicked += Accept;
    }

    public static void Build(PageMaker make, UiController pages)
    {
        var popup = make.Popup(pages, PageName, "lbl_name_title", width: 720);
        var name = make.Field(popup.Card, maxLength: MaxNameLength);
        var ok = make.RowButton(PageMaker.ButtonRow(popup.Card), "lbl_name_ok", gold: true);
        popup.Object.Add(new SamplePopup(new(name, ok)));
    }

    protected override void OnFrame() => parts.Ok.Interactable = !string.IsNullOrWhiteSpace(parts.Name.Text);

    private void Accept()
    {
        if (parts.Ok.Interactable) UiController.Close(PageName);
    }

    private sealed record Parts(TextField Name, Button Ok);
}
