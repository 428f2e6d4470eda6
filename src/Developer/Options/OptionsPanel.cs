using System.ComponentModel.DataAnnotations;
using System.Reflection;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Developer;

/// <summary>
/// Panel next to the developer console, with options that can be changed while the game runs. Shows all public members with a
/// <see cref="DisplayAttribute"/> from the objects passed to <see cref="Add"/>. Methods become buttons. Properties can be numbers, enums or
/// booleans. Numbers can have a <see cref="RangeAttribute"/> and an <see cref="IncrementAttribute"/>.
/// </summary>
public sealed class OptionsPanel : UIScript
{
    public const float Width = 540;

    private const float RowHeight = 40, ValueWidth = 170, TextSize = 21, Gap = 14;

    private readonly PaperControls make;
    private readonly RectTransform list;
    private readonly Dictionary<object, (RectTransform Place, List<Option> Options)> owners = [];

    private OptionsPanel(PaperControls make, RectTransform list) => (this.make, this.list) = (make, list);

    public static OptionsPanel Build(PaperControls make, RectTransform parent)
    {
        var panel = make.Paint(parent, "Options", static (p, s) => p.Fill(p.Ink.WithAlpha(235), Shape.Box(0, 0, s.X, s.Y, 0)), "options");
        panel.IsPointerTarget = true;
        panel.Rect.AnchorMin = new(1, 0);
        panel.Rect.AnchorMax = new(1, 1);
        panel.Rect.Pivot = new(0, 0.5f);
        panel.Rect.SizeDelta = new(Width, 0);

        var content = ScrollView.Create(panel.Rect).Content;
        content.Object.Add(new VerticalLayout { Padding = Padding.All(Gap), Spacing = Gap, Stretches = true });
        content.Object.Add(new SizeFitter { FitsHeight = true });
        return panel.Object.Add(new OptionsPanel(make, content));
    }

    /// <summary>Sets how far the panel has slid onto the screen.</summary>
    /// <param name="visibleFraction">Visible fraction of the panel, from 0 (hidden) to 1 (fully visible).</param>
    public void Slide(float visibleFraction) => Object.Rect.AnchoredPosition = new(-Width * visibleFraction, 0);

    /// <summary>
    /// Adds a control for each member of an object that has a <see cref="DisplayAttribute"/>. They appear at the top of the panel, where
    /// temporary options are easy to find.
    /// </summary>
    /// <param name="owner">The object with the options. Pass it to <see cref="Remove"/> when its options are no longer needed.</param>
    public void Add(object owner)
    {
        var section = new SceneObject(owner.GetType().Name, list).Rect;
        section.SendToBack();
        section.Object.Add(new VerticalLayout { Spacing = Gap, Stretches = true });
        List<Option> options = [];
        owners[owner] = (section, options);

        var members = from member in owner.GetType().GetMembers(BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly)
                      let display = member.GetCustomAttribute<DisplayAttribute>()
                      where display is not null
                      orderby display.GetOrder() ?? 0, member is MethodInfo
                      group (member, display.GetName() ?? member.Name) by display.GetGroupName() ?? "";

        foreach (var group in members)
        {
            Text(section, group.Key, Style.Gold).Object.Add(new LayoutElement { PreferredHeight = RowHeight });
            foreach (var (member, name) in group)
                options.Add(member is PropertyInfo property ? AddValue(section, owner, property, name) : AddButton(section, owner, member, name));
        }
    }

    public void Remove(object owner)
    {
        if (owners.Remove(owner, out var lines)) lines.Place.Object.Destroy();
    }

    /// <summary>Changes an option's display name, either temporarily or permanently.</summary>
    /// <param name="propertyOrMethodName">Name of the property or method.</param>
    /// <param name="displayName">The new display name.</param>
    /// <param name="duration">
    /// How long to show the new name, in seconds. The option is disabled during this time. Pass -1 for a permanent change.
    /// </param>
    public void ChangeOptionDisplayName(string propertyOrMethodName, string displayName, float duration)
    {
        if (Find(propertyOrMethodName) is not { } option) return;
        if (duration != -1)
        {
            string oldName = option.DisplayName;
            option.IsInteractable = false;
            Terminal.I.RunDelayed(duration, () =>
            {
                option.DisplayName = oldName;
                option.IsInteractable = true;
            });
        }
        option.DisplayName = displayName;
    }

    public void SetOptionInteractable(string name, bool interactable) => Find(name)?.IsInteractable = interactable;

    protected override void OnFrame()
    {
        foreach (var option in owners.Values.SelectMany(static lines => lines.Options)) option.Refresh();
    }

    private Option? Find(string name)
    {
        var found = owners.Values.SelectMany(static lines => lines.Options).FirstOrDefault(option => option.Name == name);
        if (found is null)
            GameLogger.LogError($"Cheat Panel: Failed to find option with name {name}", LogChannel.Debug);
        return found;
    }

    private Option AddButton(RectTransform section, object owner, MemberInfo member, string name)
    {
        var button = make.Button(section, name, size: TextSize);
        button.Object.Add(new LayoutElement { PreferredHeight = RowHeight });
        var option = new Option(owner, member, button.Rect, button.Object.GetInChildren<Label>(includeInactive: true)!);
        button.Clicked += option.Press;
        return option;
    }

    private Option AddValue(RectTransform section, object owner, PropertyInfo property, string name)
    {
        var row = new SceneObject(property.Name, section).Rect;
        row.Object.Add(new HorizontalLayout { Spacing = 6, Stretches = true });
        row.Object.Add(new LayoutElement { PreferredHeight = RowHeight });
        var caption = Text(row, name, SKColors.White);
        caption.Object.Add(new LayoutElement { FlexWeight = 1, CanShrink = true });

        Option option = null!;
        AddStep("-", -1);
        if (Option.IsNumber(property))
        {
            var field = make.Field(row);
            field.Label.FontSize = TextSize;
            field.Transform.Parent!.Object.Add(new LayoutElement { PreferredWidth = ValueWidth });
            field.EditingEnded += text => option.SetFromText(text);
            option = new(owner, property, row, caption)
            {
                ShowValue = text =>
                {
                    if (!field.IsSelected) field.Text = text;
                },
            };
        }
        else
        {
            var value = Text(row, "", SKColors.White, SKTextAlign.Center);
            value.Object.Add(new LayoutElement { PreferredWidth = ValueWidth });
            option = new(owner, property, row, caption) { ShowValue = text => value.Text = text };
        }
        AddStep("+", 1);
        return option;

        void AddStep(string sign, int direction)
        {
            var button = make.Button(row, sign, size: TextSize);
            button.Object.Add(new LayoutElement { PreferredWidth = RowHeight });
            button.Clicked += () => option.Step(direction);
        }
    }

    private Label Text(RectTransform parent, string text, SKColor color, SKTextAlign align = SKTextAlign.Left)
    {
        var label = make.Text(parent, text, TextSize, color, align: align);
        label.Wraps = false;
        return label;
    }
}
