using System.Text.Json;
using System.Text.Json.Nodes;

namespace Kelthorn.Engine;

/// <summary>
/// Reads a JSON object that people may have edited by hand. Errors are reported here rather than later, when a value is used.
/// </summary>
public static class FlatJson
{
    private static readonly JsonDocumentOptions options = new()
    {
        AllowDuplicateProperties = false,
        AllowTrailingCommas = true,
        CommentHandling = JsonCommentHandling.Skip,
    };

    /// <exception cref="JsonException">The data isn't a valid JSON object, or one of its names or values can't be used.</exception>
    public static JsonObject Read(byte[] json)
    {
        try
        {
            var values = JsonNode.Parse(json, documentOptions: options) as JsonObject ?? throw new JsonException("A JSON object was expected.");
            // Strings are only decoded here. One that contains half a surrogate pair throws an exception.
            _ = values.ToJsonString();
            return values;
        }
        catch (InvalidOperationException error) { throw new JsonException(error.Message, error); }
    }
}
