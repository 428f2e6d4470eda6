using System.ComponentModel.DataAnnotations;
using System.Globalization;
using System.Reflection;
using Kelthorn.Engine;

namespace Kelthorn.Developer;

/// <summary>Row in the <see cref="OptionsPanel"/> that changes a property or calls a method.</summary>
/// <param name="owner">The object with the property or method.</param>
/// <param name="member">The property or method.</param>
/// <param name="row">Root element of the row.</param>
/// <param name="caption">Label that shows the option's display name.</param>
internal sealed class Option(object owner, MemberInfo member, RectTransform row, Label caption)
{
    public string Name => member.Name;

    public string DisplayName { get => caption.Text; set => caption.Text = value; }

    public bool IsInteractable { set => (row.Object.Get<CanvasGroup>() ?? row.Object.Add<CanvasGroup>()).Interactable = value; }

    /// <summary>Callback that displays the given value in the row. Null for buttons.</summary>
    public Action<string>? ShowValue { get; init; }

    private PropertyInfo Property => (PropertyInfo)member;

    private Type Type => Property.PropertyType;

    private object Value { get => Property.GetValue(owner)!; set => Property.SetValue(owner, value); }

    public static bool IsNumber(PropertyInfo property) => property.PropertyType == typeof(int) || property.PropertyType == typeof(float);

    public void Press() => ((MethodInfo)member).CreateDelegate<Action>(owner)();

    public void Refresh() => ShowValue?.Invoke(Value is float number ? number.ToString("0.###", CultureInfo.InvariantCulture) : $"{Value}");

    /// <summary>Sets a numeric option to the typed number. Ignores any other text.</summary>
    public void SetFromText(string text)
    {
        if (double.TryParse(text, CultureInfo.InvariantCulture, out double number)) SetNumber(number);
    }

    /// <summary>
    /// Increases or decreases a numeric option by its increment. For enum and boolean options, selects the next or previous value, wrapping
    /// around at both ends.
    /// </summary>
    /// <param name="direction">Pass 1 to increase the number or select the next value, or -1 for the opposite.</param>
    public void Step(int direction)
    {
        if (IsNumber(Property))
        {
            double increment = member.GetCustomAttribute<IncrementAttribute>()?.Step ?? 1;
            SetNumber(Convert.ToDouble(Value, CultureInfo.InvariantCulture) + direction * increment);
            return;
        }

        Array values = Type.IsEnum ? Enum.GetValues(Type) : new[] { false, true };
        Value = values.GetValue((Array.IndexOf(values, Value) + direction + values.Length) % values.Length)!;
    }

    private void SetNumber(double number)
    {
        if (member.GetCustomAttribute<RangeAttribute>() is { } range)
        {
            double min = Convert.ToDouble(range.Minimum, CultureInfo.InvariantCulture);
            double max = Convert.ToDouble(range.Maximum, CultureInfo.InvariantCulture);
            number = Math.Clamp(number, min, max);
        }
        Value = Convert.ChangeType(Math.Clamp(number, int.MinValue, int.MaxValue), Type, CultureInfo.InvariantCulture);
    }
}
