using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Kelthorn.Tools.Economy.Files;

/// <summary>Writes JSON that is easy to read and diff. Values that fit on one line aren't split.</summary>
internal static class Json
{
    /// <summary>Maximum length of a line, in characters.</summary>
    private const int MaxLineLength = 170;

    private static readonly JsonSerializerOptions options = new()
    {
        Converters = { new JsonStringEnumConverter() },
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
    };

    public static string Text(object value)
    {
        var text = new StringBuilder();
        Write(text, JsonSerializer.SerializeToNode(value, options), 0, 0);
        return text.Append('\n').ToString();
    }

    /// <summary>Converts an object to JSON with a <c>$type</c> property, which tells the game which class to create.</summary>
    public static JsonObject WithType(string type, object value)
    {
        var node = JsonSerializer.SerializeToNode(value, options)!.AsObject();
        node.Insert(0, "$type", type);
        return node;
    }

    /// <summary>Appends a value as JSON, split over several lines if it is too long for one.</summary>
    /// <param name="text">The JSON text to append to.</param>
    /// <param name="node">The value to write.</param>
    /// <param name="indent">Indentation of the current line, in characters.</param>
    /// <param name="keyLength">Length of the property name in front of the value, including quotes and colon. 0 if there is none.</param>
    private static void Write(StringBuilder text, JsonNode? node, int indent, int keyLength)
    {
        string flat = ToSingleLine(node);
        if (node is null or JsonValue || indent + keyLength + flat.Length <= MaxLineLength)
        {
            text.Append(flat);
            return;
        }

        bool isList = node is JsonArray;
        string margin = "\n" + new string(' ', indent + 2);
        int spaceLeft = 0;

        text.Append(isList ? '[' : '{');
        foreach (var (key, member) in Entries(node))
        {
            int length = key.Length + ToSingleLine(member).Length + 2;
            if (SharesLines(node, indent) && length <= spaceLeft)
            {
                text.Append(", ");
                spaceLeft -= length;
            }
            else
            {
                text.Append(text[^1] is '[' or '{' ? "" : ",").Append(margin);
                spaceLeft = MaxLineLength - indent - 2 - length;
            }
            text.Append(key);
            Write(text, member, indent + 2, key.Length);
        }
        text.Append('\n').Append(' ', indent).Append(isList ? ']' : '}');
    }

    /// <summary>
    /// Whether several entries of an object or list can share a line. True for lists of plain values and for deeply nested objects.
    /// </summary>
    private static bool SharesLines(JsonNode node, int indent) => node is JsonArray list ? list.All(m => m is JsonValue) : indent >= 6;

    /// <summary>Returns the entries of an object or list. Keys include quotes and a colon, and are empty for lists.</summary>
    private static IEnumerable<(string Key, JsonNode? Value)> Entries(JsonNode node) =>
        node is JsonArray list ? list.Select(m => ("", m)) : node.AsObject().Select(m => ($"{Quoted(m.Key)}: ", m.Value));

    /// <summary>Returns a value as JSON on a single line.</summary>
    private static string ToSingleLine(JsonNode? node) => node switch
    {
        null => "null",
        JsonArray list => $"[{string.Join(", ", list.Select(ToSingleLine))}]",
        JsonObject { Count: 0 } => "{}",
        JsonObject members => $"{{ {string.Join(", ", members.Select(m => $"{Quoted(m.Key)}: {ToSingleLine(m.Value)}"))} }}",
        _ => node.ToJsonString(),
    };

    private static string Quoted(string text) => JsonValue.Create(text).ToJsonString();
}
