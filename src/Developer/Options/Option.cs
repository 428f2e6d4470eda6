using System.ComponentModel.DataAnnotations;
using System.Globalization;
using System.Reflection;
using Kelthorn.Engine;

namespace Kelthorn.Developer;

/// <summary>One line of the <see cref="OptionsPanel"/>: a public member of whoever offers it.</summary>
/// <param name="row">Its control on the screen.</param>
/// <param name="caption">Its name there.</param>
internal sealed class Option(object owner, MemberInfo member, RectTransform row, Label caption)
{
    public string Name => member.Name;

    public string DisplayName { get => caption.Text; set => caption.Text = value; }

    public bool IsInteractable { set => (row.Object.Get<CanvasGroup>() ?? row.Object.Add<CanvasGroup>()).Interactable = value; }

    /// <summary>Writes its value; nothing for a button.</summary>
    public Action<string>? Show { get; init; }

    private PropertyInfo Property => (PropertyInfo)member;

    private Type Type => Property.PropertyType;

    private object Value { get => Property.GetValue(owner)!; set => Property.SetValue(owner, value); }

    public static bool IsNumber(PropertyInfo property) => property.PropertyType == typeof(int) || property.PropertyType == typeof(float);

    public void Press() => ((MethodInfo)member).CreateDelegate<Action>(owner)();

    public void Refresh() => Show?.Invoke(Value is float number ? number.ToString("0.###", CultureInfo.InvariantCulture) : $"{Value}");

    /// <summary>What is no number changes nothing.</summary>
    public void Write(string text)
    {
        if (double.TryParse(text, CultureInfo.InvariantCulture, out double number)) SetNumber(number);
    }

    /// <summary>The next value, or the one before; after the last comes the first.</summary>
    public void Step(int direction)
    {
        if (IsNumber(Property))
        {
            SetNumber(Convert.ToDouble(Value, CultureInfo.InvariantCulture) + direction * (member.GetCustomAttribute<IncrementAttribute>()?.Step ?? 1));
            return;
        }
        Array all = Type.IsEnum ? Enum.GetValues(Type) : new[] { false, true };
        Value = all.GetValue((Array.IndexOf(all, Value) + direction + all.Length) % all.Length)!;
    }

    private void SetNumber(double number)
    {
        if (member.GetCustomAttribute<RangeAttribute>() is { } range)
            number = Math.Clamp(number, Convert.ToDouble(range.Minimum, CultureInfo.InvariantCulture), Convert.ToDouble(range.Maximum, CultureInfo.InvariantCulture));
        Value = Convert.ChangeType(Math.Clamp(number, int.MinValue, int.MaxValue), Type, CultureInfo.InvariantCulture);
    }
}
